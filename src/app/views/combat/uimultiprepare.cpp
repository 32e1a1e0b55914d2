#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/models/arenafight.h"
#include "app/models/askforpayment.h"
#include "app/models/autoadd.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/combat/fightcosts.h"
#include "app/views/combat/teamorder.h"
#include "app/views/hero/heroparts.h"
#include "app/views/hero/uiherohead.h"
#include "config/arena.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/scrollview.h"
#include "record/army.h"
#include "record/modes.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/arenamgr.h"

using namespace engine;

namespace {

constexpr int leastTeams = 2;
enum Reason { NONE, NO_SOLDIERS, BUSY, TOO_FEW, NEEDED };

// A team in one line: the hero and the soldiers.
struct TeamLine : Scope {
    Member<Node> ndHeroIcon{*this, "ndHeroIcon"};
    // For layouts that show the hero without a card.
    Maybe<Node> imgHeroQuality{*this, "imgHeroQuality"}, btAdd{*this, "btAdd"};
    Members<Node> nodeSoldier{*this, "nodeSoldier"};
    SoldierSlots soldiers{nodeSoldier, 0.47f};
    std::shared_ptr<UIHeroHead> card;

    void ShowHero(const script::Value& hero) {
        constexpr Color vacant{219, 140, 61};
        if (imgHeroQuality) {
            for (const char* part : {"ndHeroIcon", "lyLevel", "lbLevel"})
                if (const NodePtr node = BoundNode(part)) node->SetVisible(!hero.IsNil());
            btAdd->SetVisible(hero.IsNil());
            if (!hero.IsNil()) return ShowHeroWithIcon(*this, HeroFactsOf(hero));
            ShowHeroStars(*this, 0);
            return imgHeroQuality->SetTint(vacant);
        }
        if (!card) card = AddHeroHead(*ndHeroIcon, 0.4f);
        card->Update(hero, {.addable = true});
        if (hero.IsNil() && card->heroQuality) card->heroQuality->SetTint(vacant);
    }
    void ShowTeamInfo(const script::Table& team) {
        const script::Table hero = team ? HeroCardOf(team) : script::Table();
        ShowHero(hero ? script::Value(hero) : script::Value());
        const bool isPlayers = team.Int("playerId") > 0;
        soldiers.ShowTeamInfo(team, true, hero,
                              isPlayers ? team.Sub("heroInfo").Sub("attributes").Number("soldiers") : 0);
    }
};

// Prepares a fight of several teams, which fight in pairs one after another.
// The player selects the teams and their order.
class UIMultiPrepare final : public ViewBase {
    // Parts for an occupied or an empty place. The button removes or changes the team.
    struct OccupancyPanel : Scope {
        Maybe<Button> btDel{*this, "btDel"};
        Members<Node> btDelType{*this, "btDelType"};
    };
    struct OwnSlot : Scope {
        Members<TeamLine> teamNode{*this, "teamNode"};
        Members<OccupancyPanel> ndHaveTeam{*this, "ndHaveTeam"};  // empty, occupied
        Members<Node> lyDisableReason{*this, "lyDisableReason"};
        Member<Node> imgSel{*this, "imgSel"}, ndDisable{*this, "ndDisable"};
    };
    struct EnemySlot : TeamLine {
        Maybe<Node> lbEmpty{*this, "lbEmpty"};
    };
    Members<OwnSlot> leftNode{*this, "leftNode"};
    Members<EnemySlot> rightNode{*this, "rightNode"};
    Members<Text> lbGray{*this, "lbGray"};
    Member<Text> lbFightPowerLeft{*this, "lbFightPowerLeft"}, lbFightPowerRight{*this, "lbFightPowerRight"},
        lbClone{*this, "lbClone"}, lbClone1{*this, "lbClone1"}, lbHelp{*this, "lbHelp"};
    Member<Node> nodeCost{*this, "nodeCost"}, ndRootTouch{*this, "ndRootTouch"};
    Member<Button> btnCombat{*this, "btnCombat"}, btnContrast{*this, "btnContrast"},
        btClose{*this, "btClose"}, btnAddSoldier{*this, "btnAddSoldier"}, btHelp{*this, "btHelp"};
    Member<Node> ndSkipTag{*this, "ndSkipTag"}, imgSkipTag{*this, "imgSkipTag"};
    Member<Widget> lySkipTag{*this, "lySkipTag"};
    Maybe<ScrollView> ndRoot{*this, "ndRoot"};  // parent of the own slots in layouts that need scrolling
    TeamOrder order{TeamOrder::Drag::UpAndDown};

    script::Table ownTeams, enemyTeams, chosen;
    CostList costs;
    script::Function onStart, onTeamInfo, autoStarter;
    GuidePlace busy;  // the button that removes or replaces a busy team, if there is one
    int source = 0;
    battle::RULES rules = battle::RULES::BO3;
    bool allowBusy = false;

    void onCreate(CallArgs args) override {  // see MultiFight
        ownTeams = args[0].AsTable();
        enemyTeams = args[1].AsTable();
        costs = ReadFightCosts(args[2].AsTable());
        onStart = args[3].AsFunction();
        allowBusy = args[5].IsTrue();
        onTeamInfo = args[6].AsFunction();
        autoStarter = args[7].AsFunction();
        if (const FieldPtr& field = Combats().field; field && !allowBusy) {
            source = field->m_source;
            rules = field->m_rules;
        }
        ShowHeader();
        ShowEnemies();
        ShowFightCosts(*nodeCost, costs);
        order.onChange = [this] { Refresh(); };
        order.onEmptyTap = [this](int place) { ChooseTeam(place); };
        StartOrder();
        size_t place = 0;
        for (const auto& team : Teams().GetAllTeams())
            if (place < order.teams.size()) order.teams[place++] = team->dataId();
        Refresh();
        btnCombat->OnClick([this] { Start(); });
        btnContrast->OnClick(
            [this] { AppStatic->createView("combat.uicombatcontrast", chosen, enemyTeams); });
        btnAddSoldier->OnClick([this] {
            if (const PtrsTo<record::team> teams = ChosenTeams(); !teams.empty()) DoTeamAutoAdd(teams);
        });
        RegisterGuidePlace(*this, "refill", [this](int64_t) {
            return Teams().PlanAutoAdd(ChosenTeams()).fills.empty() ? GuidePlace{}
                                                                    : GuidePlace{btnAddSoldier->Self()};
        });
        RegisterGuidePlace(*this, "busy", [this](int64_t) { return busy; });
        btClose->OnClick([this] { Close(); });
        imgSkipTag->SetVisible(ArenaFight().isAuto);
        lySkipTag->OnClick([this] { imgSkipTag->SetVisible(ArenaFight().isAuto = !ArenaFight().isAuto); });
        OpenSecondaryView(*this, {.onTouchOutside = [this] { Close(); }});
    }

    void StartOrder() {
        std::vector<TeamOrder::Slot> slots;
        for (int number = 1; number <= leftNode.Count(); ++number) {
            if (!leftNode.Has(number)) continue;
            OwnSlot& slot = leftNode[number];
            slots.push_back({.node = &slot.Root(),
                             .area = &slot.Root(),
                             .highlight = &*slot.imgSel,
                             .soldiers = &slot.teamNode[1].soldiers,
                             .number = number});
        }
        if (ndRoot) order.onHold = [this](bool held) { ndRoot->SetScrollEnabled(!held); };
        order.Start(std::move(slots), &*ndRootTouch);
    }

    // Whether the teams fight with all of their soldiers, regardless of how many are left.
    bool FightsAtFullStrength() const {
        return source == battle::FIELD_SOURCE::WarArena || source == battle::FIELD_SOURCE::Abyss;
    }

    void ShowHeader() {
        lbClone->SetVisible(allowBusy || source == battle::FIELD_SOURCE::WarArena);
        lbClone1->SetVisible(source == battle::FIELD_SOURCE::Abyss);
        SetLocalString(*lbClone1, GetDesc("深渊战斗"));
        SetLocalString(*lbHelp,
                       rules == battle::RULES::BO3 ? enemyTeams.Length() / 2 + 1 : enemyTeams.Length());
        btHelp->OnClick([this] {
            const char* const winnersStay =
                "双方部队依次出战，胜者回到队尾等候下一场。\n守方部队全部战败，才算最终胜利。";
            const char* const oneFightEach =
                "多人战每支部队轮流发生一次战斗。\n攻方总胜场达到胜利条件，算作最终胜利。\n注：若守方无部队，该场不会发生战斗";
            HintString(GetDesc(rules == battle::RULES::NORMAL ? winnersStay : oneFightEach), *btHelp,
                       HintSide::Up, 420);
        });
    }

    void ShowEnemies() {
        double power = 0;
        for (int i = 1; i <= rightNode.Count(); ++i) {
            const script::Table team = i <= enemyTeams.Length() ? enemyTeams.Sub(i) : script::Table();
            if (team) power += Soldiers().GetTeamInfoFightPower(team);
            if (rightNode[i].lbEmpty) {
                rightNode[i].lbEmpty->SetVisible(!team);
                rightNode[i].ndHeroIcon->SetVisible(static_cast<bool>(team));
                if (!team) continue;
            }
            DelayCallQueue(WeakCallback([this, i, team] { rightNode[i].ShowTeamInfo(team); }));
        }
        SetLocalString(*lbFightPowerRight, std::floor(power));
    }

    // ---- the own teams

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        chosen = script::Table::New();
        busy = {};
        double power = 0;
        int usable = 0;
        Reason worst = NONE;
        for (int place = 0; place < order.Count(); ++place) {
            const auto team = GetRecord<record::team>(order.teams[static_cast<size_t>(place)]);
            const script::Table info = team ? TeamInfoOf(*team) : script::Table();
            if (info) {
                chosen.Append(info);
                power += Soldiers().GetTeamInfoFightPower(info);
            }
            Reason reason = NONE;
            if (team && !FightsAtFullStrength())
                reason = !info ? NO_SOLDIERS : !allowBusy && !IsIdle(*team) ? BUSY : NONE;
            usable += team && reason == NONE;
            worst = std::max(worst, reason);
            if (reason == BUSY) busy = {leftNode[order.NumberAt(place)].ndHaveTeam[2].btDel->Self()};
            ShowSlot(place, team, reason);
        }
        SetLocalString(*lbFightPowerLeft, std::floor(power));
        if (worst == NONE && usable < TeamsNeeded())
            worst = NEEDED;
        else if (worst == NONE && usable < leastTeams)
            worst = TOO_FEW;
        ShowReason(worst);
        const bool comparable = chosen.Length() > 0 && enemyTeams.Length() > 0;
        btnContrast->SetEnabled(comparable);
        GrayNode(*btnContrast, !comparable);
        if (comparable) Combats().CacheBattleTeam(chosen, enemyTeams);
    }

    int64_t TeamsNeeded() const {
        if (source != battle::FIELD_SOURCE::WarArena)
            return source == battle::FIELD_SOURCE::Abyss ? enemyTeams.Length() : 0;
        const auto own = OneRecord<record::lsarenaplayer>();
        return own ? Arena().getArenaTmpl(own->arenaTmplId()).combatTeamAmt() : 0;
    }

    // Returns the team's TeamInfo as it enters the fight.
    script::Table TeamInfoOf(const record::team& team) const {
        const script::Table info = CombatTeams().GetTeamInfoByData(team.dataId(), FightsAtFullStrength());
        if (info && FightsAtFullStrength()) FillAllStacks(info);
        if (info && onTeamInfo) onTeamInfo(info);
        return info;
    }

    void ShowSlot(int place, const PtrTo<record::team>& team, Reason reason) {
        const int number = order.NumberAt(place);
        OwnSlot& slot = leftNode[number];
        OccupancyPanel& present = slot.ndHaveTeam[2];
        slot.ndHaveTeam[1].Root().SetVisible(!team);
        present.Root().SetVisible(team != nullptr);
        slot.ndDisable->SetVisible(team != nullptr);
        for (int i = 1; i <= slot.lyDisableReason.Count(); ++i)
            slot.lyDisableReason[i].SetVisible(i == reason);
        const bool canChange = !ReplacementTeams().empty();
        present.btDelType.ShowOnly(canChange ? 2 : 1);
        present.btDel->OnClick([this, number] {
            for (int at = 0; at < order.Count(); ++at)
                if (order.NumberAt(at) == number)
                    ReplacementTeams().empty() ? SetTeam(at, 0) : ChooseTeam(at);
        });
        DelayCallQueue(WeakCallback([this, &slot, team] {
            const auto hero = team ? GetRecord<record::hero>(team->heroId()) : nullptr;
            slot.teamNode[1].ShowHero(hero ? script::Value(hero) : script::Value());
            slot.teamNode[1].soldiers.ShowTeam(team, {.full = FightsAtFullStrength()});
        }));
    }

    void ShowReason(Reason reason) {
        lbGray.ShowOnly(reason);
        if (reason == NEEDED) SetLocalString(lbGray[NEEDED], TeamsNeeded());
        btnCombat->SetEnabled(reason == NONE);
        GrayNode(*btnCombat, reason != NONE);
        nodeCost->SetVisible(reason == NONE && !allowBusy);
        ndSkipTag->SetVisible(reason == NONE && source == battle::FIELD_SOURCE::WarArena);
    }

    // Idle teams that aren't selected yet.
    std::vector<int64_t> ReplacementTeams() const {
        std::vector<int64_t> ids;
        for (const auto& team : Teams().GetAllTeams())
            if (IsIdle(*team) &&
                std::find(order.teams.begin(), order.teams.end(), team->dataId()) == order.teams.end())
                ids.push_back(team->dataId());
        return ids;
    }

    void ChooseTeam(int place) {
        const std::vector<int64_t> ids = ReplacementTeams();
        if (ids.empty()) return FloatMsg("没有空闲的队伍", false);
        script::Table list = script::Table::New();
        for (int64_t id : ids) list.Append(id);
        AppStatic->createView("combat.uiteamselect", list,
                              WeakCallback([this, place](CallArgs args) { SetTeam(place, args[0].Int()); }));
    }

    void SetTeam(int place, int64_t team) {
        order.teams[static_cast<size_t>(place)] = team;
        Refresh();
    }

    // ---- starting the fight

    void Start() {
        if (!AskForPayment(costs)) return;
        if (chosen.Length() == 0) return FloatMsg("没有选择参战的队伍！", false);
        if (source == battle::FIELD_SOURCE::WarArena && ArenaFight().isAuto) {
            AppStatic->createView("combat.uiautocombat", ownTeams, enemyTeams, chosen, onStart, autoStarter);
            return Close();
        }
        btnCombat->SetEnabled(false);
        if (onStart)
            onStart(chosen, false, Callback(WeakCallback([this](CallArgs args) {
                        if (!args[0].IsTrue()) Refresh();
                    })));
    }

    PtrsTo<record::team> ChosenTeams() const {
        PtrsTo<record::team> teams;
        for (int64_t id : order.teams)
            if (const auto team = GetRecord<record::team>(id)) teams.push_back(team);
        return teams;
    }

    void Close() {
        if (source && !FightsAtFullStrength() && Combats().field) Combats().field->BattleEnd(true, true);
        CloseSecondaryView(*this);
    }
};

const ViewClass multiPrepareView{
    "combat.uimultiprepare", {.layout = "ui/combat/multi_prepare.csb", .popup = true}, Make<UIMultiPrepare>};

}  // namespace
