#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/rowplaces.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/herolevels.h"
#include "app/views/base/animationutil.h"
#include "app/views/combat/battleeffect.h"
#include "app/views/combat/noderesultsoldier.h"
#include "app/views/hero/uiherohead.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/palette.h"
#include "engine/scrollview.h"
#include "engine/timeline.h"
#include "record/army.h"
#include "rules/army/forecast.h"
#include "rules/city/citymgr.h"
#include "rules/economy/dropmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"
#include "rules/tables/settings.h"

using namespace engine;

namespace {

constexpr float farAway = -10000, heroStep = 149;

// The result of a battle: first the losses, then, after the server's confirmation, the rewards.
class UICombatResult final : public ViewBase {
    Member<Button> btnSwitch{*this, "btnSwitch"}, btnClose{*this, "btnClose"};
    Maybe<engine::Text> lbSwitch{*this, "lbSwitch"};  // title of btnSwitch, if it is a separate node
    Member<ScrollView> lySoldier{*this, "lySoldier"};
    Member<Node> nodeSoldier{*this, "nodeSoldier"}, nodeHero{*this, "nodeHero"}, nodeDrop{*this, "nodeDrop"},
        ndTimeOut{*this, "ndTimeOut"};
    // Layouts with these parts fit the panel to its contents and show the victors on top of it.
    Maybe<Node> ndPanel{*this, "ndPanel"}, ndVictor{*this, "ndVictor"}, ndTroops{*this, "ndTroops"},
        ndCelebration{*this, "ndCelebration"}, lbLimit{*this, "lbLimit"};
    FieldPtr m_tField;
    std::vector<PtrTo<record::hero>> heroes;  // heroes that have gained experience

    void onCreate(CallArgs args) override {  // the battle
        m_tField = args[0].As<battle::CombatField>();
        if (!m_tField) return;
        btnSwitch->OnClick([this] {
            if (MayTryAgain()) *Combats().lostBefore = AttackerLosses();
            Combats().RepeatFight(*m_tField);
        });
        btnClose->OnClick([this] { Close(); });
        ListLosses();
        Timeline::Of(*getResourceNode()).Play(HasWon() ? "win" : "lost");
        if (HasWon() && ndCelebration) Celebrate(*ndCelebration, "victory");
        if (ndVictor && ndTroops) ShowSurvivors();
        ndTimeOut->SetVisible(m_tField->m_bAllTimeOut);
        const std::string again = GetDesc(m_tField->m_bSyncRecord ? "重试" : "重新回放");
        lbSwitch ? lbSwitch->SetText(again) : btnSwitch->SetTitle(again);
        btnSwitch->SetVisible(true);  // visible together with the losses
        lySoldier->SetVisible(true);
        if (IsFrom(battle::FIELD_SOURCE::WarArena) || IsFrom(battle::FIELD_SOURCE::Abyss)) {
            btnSwitch->Reparent(*this, 0);  // moves it out of the row, so that the other button is centred
            btnSwitch->SetPosition(farAway, 0);
        }
    }

    // These functions return whether the player was attacked. In raids a field of the reward contains that.
    // In battles over cities only the teams show it. The battle's `m_nResult` is always the attacker's
    // result.
    bool WasRaided() const { return m_tField->m_tReward.Int("isDefence") != 0; }
    bool HasDefended() const {
        return WasRaided() ||
               std::ranges::any_of(m_tField->m_tDefArmy->m_tTeamList,
                                   [](const battle::TeamPtr& team) { return IsOwn(team.get()); });
    }
    static bool IsOwn(const battle::CombatTeam* team) {
        return team && team->info->playerId && team->info->playerId == PlayerId();
    }
    bool HasWon() const {
        return m_tField->m_nResult == (HasDefended() ? battle::RESULT::LOSE : battle::RESULT::WIN);
    }
    bool IsFrom(int source) const { return m_tField->m_source == source; }
    std::string Music() const override {
        return m_tField && HasWon() ? "audio/music/combat/resultwin.mp3"
                                    : "audio/music/combat/resultlose.mp3";
    }

    bool MayTryAgain() const {
        return m_tField->m_bSyncRecord &&
               (IsFrom(battle::FIELD_SOURCE::Normal) || IsFrom(battle::FIELD_SOURCE::MapMonster));
    }
    double InitialSoldiers() const {
        double total = 0;
        for (const battle::TeamPtr& team : m_tField->m_tAtkArmy->m_tTeamList)
            for (const auto& stack : team->info->soldiers) total += stack.count;
        return total;
    }
    CombatManager::Losses AttackerLosses() const {
        CombatManager::Losses lost;
        double most = 0;
        for (const battle::TeamPtr& team : m_tField->m_tAtkArmy->m_tTeamList)
            for (const Loss& loss : LossesOf(*team)) {
                lost.soldiers += loss.count;
                if (loss.count > most) most = loss.count, lost.mostOf = loss.soldier->info.tmplid;
            }
        return lost;
    }
    // Whether the player could win with another formation. That is suggested only after the first attempt,
    // and only if the enemies aren't far stronger.
    bool CanOtherFormationWin() const {
        const auto& [own, enemies] = Combats().GetCachedBattleTeam();
        return !HasWon() && !*Combats().lostBefore &&
               !ForecastFight(FightPowerOf(own.AsTable()), FightPowerOf(enemies.AsTable())).isHopeless;
    }
    // Values for the tutorial character's comments on world map fights: lost soldiers, their share of the
    // whole team, and the losses of the previous attempt.
    script::Value ScriptGet(std::string_view name) override {
        if (m_tField && MayTryAgain()) {
            if (name == "lost") return AttackerLosses().soldiers;
            if (name == "lostShare") return AttackerLosses().soldiers / InitialSoldiers();
            if (name == "lostMostOf") return AttackerLosses().mostOf;
            if (name == "lostBefore" && *Combats().lostBefore) return (*Combats().lostBefore)->soldiers;
            if (name == "mayWinYet") return CanOtherFormationWin();
            if (name == "mayDoBetter") return btnSwitch->IsVisible() && (HasWon() || CanOtherFormationWin());
        }
        return ViewBase::ScriptGet(name);
    }

    void ListLosses() {
        const auto &attackers = m_tField->m_tAtkArmy->m_tTeamList,
                   &defenders = m_tField->m_tDefArmy->m_tTeamList;
        const auto team = [](const std::vector<battle::TeamPtr>& list, size_t i) {
            return i < list.size() ? list[i].get() : nullptr;
        };
        for (size_t i = 0; i < std::max(attackers.size(), defenders.size()); ++i) {
            NodeResultSoldier::Round round{.attacker = team(attackers, i), .defender = team(defenders, i)};
            if (IsOwn(round.attacker))
                round.isAttacker = true;
            else if (IsOwn(round.defender))
                round.isAttacker = false;
            if (!IsFrom(battle::FIELD_SOURCE::War) && !IsFrom(battle::FIELD_SOURCE::WarArena) &&
                !IsFrom(battle::FIELD_SOURCE::Abyss)) {
                round.protectRate =
                    City().GetChurchProtectSource(m_tField->m_source, round.isAttacker.value_or(false));
                round.protect = m_tField->m_protect;
            }
            if (m_tField->m_rules == battle::RULES::BO3 && i < m_tField->m_nResults.size())
                round.result = m_tField->m_nResults[i];
            const auto row = AppStatic->createViewAs<NodeResultSoldier>("combat.noderesultsoldier");
            row->Show(round);
            FindOrAddColumn(*nodeSoldier).AddChild(row);
        }
        if (!ndPanel) return lySoldier->ScrollToTop();
        constexpr float most = 384;
        const float height = std::min(nodeSoldier->GetSize().height, most);
        lySoldier->SetSize({lySoldier->GetSize().width, height});
        FitPanel(height);
    }

    void FitPanel(float contents) {
        if (!ndPanel) return;
        constexpr float edges = 70, least = 200;
        ndPanel->SetSize({ndPanel->GetSize().width, std::max(contents + edges, least)});
        FitVictors();
    }

    // Shows the largest surviving stacks of the winning side, and after a victory also the hero. After a
    // defeat the enemy's survivors show how close the fight was.
    void ShowSurvivors() {
        constexpr size_t most = 3;
        constexpr float apart = 84;
        const bool isAttackers = m_tField->m_nResult == battle::RESULT::WIN;
        const auto& teams = (isAttackers ? m_tField->m_tAtkArmy : m_tField->m_tDefArmy)->m_tTeamList;
        const auto team = std::ranges::find_if(
            teams, [](const battle::TeamPtr& each) { return !each->isOut && each->m_tHero; });
        if (team == teams.end()) return;
        if (HasWon() && !m_tField->m_bAllTimeOut) ShowHeroFigure(*ndVictor, (*team)->m_tHero->info.tmpl);
        const Color color = PaletteColor(isAttackers ? "sky" : "rose");
        std::vector<battle::SoldierPtr> standing;
        std::ranges::copy_if((*team)->m_tSoldiers, std::back_inserter(standing),
                             [](const battle::SoldierPtr& each) { return each->Alive() && !each->isSummon; });
        std::ranges::stable_sort(standing, std::greater(),
                                 [](const battle::SoldierPtr& each) { return each->count; });
        if (standing.size() > most) standing.resize(most);
        for (size_t i = 0; i < standing.size(); ++i) {
            const SkeletonPtr figure =
                NewSkeleton("skeleton/soldier/" + std::to_string(standing[i]->info.resid));
            figure->Dye("cloth", color);
            figure->SetScale(-1, 1);
            figure->SetPosition(apart * (static_cast<float>(i) - static_cast<float>(standing.size() - 1) / 2),
                                0);
            figure->Play(HasWon() && figure->Has("cheer") ? "cheer" : "idle", true);
            ndTroops->AddChild(figure);
            auto count = New<Text>(std::to_string(static_cast<int64_t>(standing[i]->count)), 20, boldFont);
            count->SetTextColor(color);
            count->SetPosition(figure->Position().x, -18);
            ndTroops->AddChild(count);
        }
    }

    // Scales the victors to the room above the panel.
    void FitVictors() {
        if (!ndVictor || !ndTroops) return;
        constexpr float heroHeight = 420, soldierHeight = 130, largest = 0.55f, largestSoldier = 1.1f;
        const float room =
            ndPanel->Parent()->GetSize().height - ndPanel->Position().y - ndPanel->GetSize().height / 2;
        ndVictor->SetScale(std::min(largest, room / heroHeight));
        ndTroops->SetScale(std::min(largestSoldier, room / soldierHeight));
    }

    void Close() {
        if (!btnSwitch->IsVisible()) {
            if (IsEditor()) return void(AppStatic->enterScene("editor.MainScene"));
            if (!m_tField->m_tReward["protect"].IsNil() || !m_tField->m_bSyncRecord)
                Combats().CombatResult(m_tField);
            return;
        }
        btnSwitch->SetVisible(false);
        if (!m_tField->m_bSyncRecord) return ShowRewards();
        const bool endsAtOnce =
            IsFrom(battle::FIELD_SOURCE::WarArena) || (IsFrom(battle::FIELD_SOURCE::Abyss) && !HasWon());
        Combats().BattleEnd(WeakCallback([this, endsAtOnce] { endsAtOnce ? Close() : ShowRewards(); }),
                            WeakCallback([this] { Combats().CombatResult(m_tField); }));
    }

    void ShowRewards() {
        if (WasRaided()) return Close();  // the rewards of a raid belong to the attacker
        const script::Table reward = m_tField->m_tReward;
        if (!IsFrom(battle::FIELD_SOURCE::Abyss)) AddHeroes(reward.Sub("exp"));
        AddDrops(reward);
        ShowHeroesAndDrops();
        TriggerHeroUpgrade();
        if (nodeHero->Children().empty() && nodeDrop->Children().empty()) Close();
    }

    // Replaces the losses with the heroes, and shows the rewards below them.
    void ShowHeroesAndDrops() {
        const float heroHeight = nodeHero->Children().empty() ? 0 : 200;
        float dropHeight = 0;
        for (const NodePtr& drop : nodeDrop->Children())
            dropHeight = std::max(dropHeight, drop->GetSize().height);
        lySoldier->SetVisible(false);
        nodeHero->SetVisible(true);
        nodeDrop->SetVisible(true);
        nodeHero->SetPosition(nodeHero->Position().x, dropHeight / 2);
        nodeDrop->SetPosition(nodeDrop->Position().x, -heroHeight / 2);
        FitPanel(heroHeight + dropHeight);
    }

    void AddHeroes(const script::Table& experience) {
        const auto& teams = m_tField->m_tAtkArmy->m_tTeamList;
        for (size_t i = 0; i < teams.size(); ++i) {
            const auto team = GetRecord<record::team>(teams[i]->info->teamId);
            const auto hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr;
            if (!hero) continue;
            const ViewPtr node = AppStatic->createView("combat.noderesulthero", hero,
                                                       experience.Number(static_cast<int>(i) + 1));
            node->SetPosition(heroStep * (static_cast<float>(i) - static_cast<float>(teams.size() - 1) / 2),
                              0);
            FindOrAddCenterNode(*nodeHero).AddChild(node);
            heroes.push_back(hero);
        }
        ShowLevelLimit();
    }

    void ShowLevelLimit() {
        const KeepCurrent kept(*this, [this] { ShowLevelLimit(); });
        lbLimit->SetVisible(std::ranges::any_of(heroes, IsCappedByLordsLevel));
    }

    void AddDrops(const script::Table& reward) {
        DropList drops;
        if (const double experience = reward.Number("playerExp"); experience > 0)
            drops.emplace_back(DROP_TYPE::PlayerXP, 0, experience);
        for (const Drop& drop : ReadDrops(reward.Sub("drops")))
            for (int64_t shown : {DROP_TYPE::Currency, DROP_TYPE::Item, DROP_TYPE::HomeSoldier,
                                  DROP_TYPE::TeamSoldier, DROP_TYPE::PlayerXP})
                if (drop.type == shown) drops.push_back(drop);
        DropManager::SortDropList(drops);
        float width = 0;
        for (size_t i = 0; i < drops.size(); ++i) {
            const ViewPtr node = AppStatic->createView("combat.noderesultdrop", script::Value(drops[i]),
                                                       static_cast<double>(i) * 5 / 60);
            width = node->GetSize().width;
            node->SetPosition(width * (static_cast<float>(i) - static_cast<float>(drops.size() - 1) / 2), 0);
            FindOrAddCenterNode(*nodeDrop).AddChild(node);
        }
        const float room = TheEngine().VisibleSize().width - 2 * TheDevice().cutout,
                    whole = width * static_cast<float>(drops.size());
        if (whole > room) nodeDrop->SetScale(room / whole);
    }
};

const ViewClass combatResultView{"combat.uicombatresult",
                                 {.layout = "ui/combat/combat_result.csb", .autoLayout = true},
                                 Make<UICombatResult>};

}  // namespace
