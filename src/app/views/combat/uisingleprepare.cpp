#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/models/askforpayment.h"
#include "app/models/autoadd.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/combat/fightcosts.h"
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/heroparts.h"
#include "app/views/hero/uiherohead.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/forecast.h"
#include "rules/army/formation.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/hero/heromanager.h"
#include "rules/records/perplayer.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

constexpr int own = 1, enemy = 2;
constexpr float cardScale = 0.7f;

// Prepares a fight against a single team: the player selects a team and sees a forecast of the result.
class UISinglePrepare final : public ViewBase {
    struct Side : Scope {
        Member<Node> nodeHero{*this, "nodeHero"}, ndFightPower{*this, "ndFightPower"};
        Maybe<Node> ndFigure{*this, "ndFigure"};
        Members<Node> nodeSoldier{*this, "nodeSoldier"};
        Member<Text> labelFightPower{*this, "labelFightPower"};
        SoldierSlots soldiers{nodeSoldier, cardScale};
        std::shared_ptr<UIHeroHead> hero;

        // Newer layouts show a portrait and separate texts, older ones a hero card.
        void ShowHero(const script::Value& shown) {
            if (UsesNewDesign(*nodeHero)) {
                const HeroFacts facts = HeroFactsOf(shown);
                ShowHeroPortrait(*nodeHero, facts.tmpl);
                ShowHeroDetails(*this, facts);
            } else {
                if (!hero) hero = AddHeroHead(*nodeHero);
                hero->Update(shown);
            }
            ShowHeroFigure(*ndFigure,
                           shown.IsNil() ? nullptr : Heroes().GetHeroTemplate(shown["tmplId"].Int()));
        }
    };
    Members<Side> nodeTeam{*this, "nodeTeam"};
    Member<Node> lyBusy{*this, "lyBusy"}, lyDifficulty{*this, "lyDifficulty"}, nodeCost{*this, "nodeCost"};
    Member<Text> labelDifficulty{*this, "labelDifficulty"};
    Member<Button> btnCombat{*this, "btnCombat"}, btnClose{*this, "btnClose"},
        btnChangeHero{*this, "btnChangeHero"}, btnAddSoldier{*this, "btnAddSoldier"},
        btnContrast{*this, "btnContrast"};

    script::Table enemyTeams, teamInfo;  // teamInfo: null if the team has no soldiers
    CostList costs;
    script::Function onStart, onDone;
    int64_t selectTeamId = 0;
    std::string alertDesc;
    bool haveAlert = false, isHopeless = false, hasCompared = false;
    // The last team that was sent into a fight from this popup.
    static inline const PerPlayer<int64_t> lastTeamId;

    // Arguments: enemy teams, costs, callback for the start, callback after the battle.
    void onCreate(CallArgs args) override {
        enemyTeams = args[0].AsTable();
        costs = ReadFightCosts(args[1].AsTable());
        onStart = args[2].AsFunction();
        onDone = args[3].AsFunction();
        selectTeamId = TeamToPreselect();
        ShowEnemy();
        ShowFightCosts(*nodeCost, costs);
        Refresh();
        btnCombat->OnClick([this] { StartFight(); });
        btnClose->OnClick([this] { Close(); });
        btnChangeHero->OnClick([this] { ChangeTeam(); });
        btnAddSoldier->OnClick([this] { FillUpTeam(); });
        const auto canFill = [this] {
            const auto team = GetRecord<record::team>(selectTeamId);
            Formation formation;
            formation.LoadFromRecords();
            return team && !formation.PlanFillingTeam(team).additions.empty();
        };
        RegisterGuidePlace(*this, "refill", [this, canFill](int64_t) {
            return canFill() ? GuidePlace{btnAddSoldier->Self()} : GuidePlace{};
        });
        RegisterGuidePlace(*this, "outgrown", [this](int64_t) {
            const auto team = GetRecord<record::team>(selectTeamId);
            const int place = team ? Teams().PlaceWithVeteransToRaise(team) : 0;
            return place ? GuidePlace{nodeTeam[own].soldiers.CardAt(place)} : GuidePlace{};
        });
        // The close button, if the selected team is busy, or has no soldiers and can't be filled up.
        RegisterGuidePlace(*this, "busy", [this, canFill](int64_t) {
            const auto team = GetRecord<record::team>(selectTeamId);
            const bool mustWait = team && !HasStrongerTeam() && (!IsIdle(*team) || (!teamInfo && !canFill()));
            return mustWait ? GuidePlace{btnClose->Self()} : GuidePlace{};
        });
        // Guides never recommend a hopeless fight. Instead they point at the comparison of the teams once.
        RegisterGuidePlace(*this, "fight", [this](int64_t) {
            if (!teamInfo || (isHopeless && hasCompared)) return GuidePlace{};
            return GuidePlace{isHopeless ? btnContrast->Self() : btnCombat->Self()};
        });
        RegisterGuidePlace(*this, "stronger", [this](int64_t) {
            return HasStrongerTeam() ? GuidePlace{btnChangeHero->Self()} : GuidePlace{};
        });
        btnContrast->OnClick([this] {
            hasCompared = true;
            if (teamInfo) AppStatic->createView("combat.uicombatcontrast", OwnTeams(), enemyTeams);
        });
        OpenSecondaryView(*this, {.onTouchOutside = [this] { Close(); }});
    }

    script::Value ScriptGet(std::string_view name) override {
        if (name != "selectTeamId") return ViewBase::ScriptGet(name);
        return selectTeamId ? script::Value(selectTeamId) : script::Value();
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"CheckSoldierAnimation", script::Method<&UISinglePrepare::CheckSoldierAnimation>},
             {"StopSoldierAnimation", script::Method<&UISinglePrepare::StopSoldierAnimation>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
    // Starts the animation of the first stack with missing soldiers.
    void CheckSoldierAnimation() { nodeTeam[own].soldiers.CheckFirstAnimation(); }
    void StopSoldierAnimation() { nodeTeam[own].soldiers.StopSoldierAnimation(); }

    // The team that fought last if it is idle, otherwise the first idle team, otherwise the first team.
    static int64_t TeamToPreselect() {
        const PtrsTo<record::team> teams = Teams().GetAllTeams();
        const auto last = GetRecord<record::team>(*lastTeamId);
        if (last && IsIdle(*last)) return *lastTeamId;
        for (const auto& team : teams)
            if (IsIdle(*team)) return team->dataId();
        return teams.empty() ? 0 : teams.front()->dataId();
    }

    // Whether another idle team would be clearly stronger than the selected one, both at full strength. In a
    // hopeless fight any stronger team counts.
    bool HasStrongerTeam() const {
        constexpr double clearly = 1.25;
        const auto chosen = GetRecord<record::team>(selectTeamId);
        const auto best = TeamManager::StrongestIdleTeam();
        return chosen && best && best != chosen &&
               TeamManager::PowerWhenFilled(best) >
                   (isHopeless ? 1 : clearly) * TeamManager::PowerWhenFilled(chosen);
    }

    script::Table OwnTeams() const {
        script::Table list = script::Table::New();
        list.Append(teamInfo);
        return list;
    }

    // ---- display

    void ShowEnemy() {
        const script::Table team = enemyTeams.Sub(1);
        Side& side = nodeTeam[enemy];
        side.ShowHero(HeroCardOf(team));
        side.soldiers.ShowTeamInfo(team);
        SetLocalString(*side.labelFightPower, std::floor(team.Number("fightPower")));
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        teamInfo = selectTeamId ? CombatTeams().GetTeamInfoByData(selectTeamId) : script::Table();
        ShowOwn();
        GrayNode(*btnContrast, !teamInfo);
        GrayNode(*btnCombat, !teamInfo);
    }

    void ShowOwn() {
        Side& side = nodeTeam[own];
        lyBusy->SetVisible(!selectTeamId);
        side.ndFightPower->SetVisible(selectTeamId);
        lyDifficulty->SetVisible(selectTeamId);
        const auto team = GetRecord<record::team>(selectTeamId);
        side.soldiers.ShowTeam(team, {.advises = true});
        if (!team) return;
        if (const auto hero = GetRecord<record::hero>(team->heroId())) side.ShowHero(hero);
        const double power = Soldiers().GetTeamFightPower(selectTeamId),
                     theirs = enemyTeams.Sub(1).Number("fightPower");
        SetLocalString(*side.labelFightPower, std::floor(power));
        const Forecast forecast = ForecastFight(power, theirs);
        labelDifficulty->SetText(forecast.words);
        alertDesc = forecast.warning;
        isHopeless = forecast.isHopeless;
    }

    // ---- actions

    void StartFight() {
        if (!AskForPayment(costs)) return;
        if (!selectTeamId) return FloatMsg("没有选择参战的队伍！", false);
        if (!teamInfo) return FloatMsg("该部队没有士兵，请补兵后方可战斗", false);
        const auto team = GetRecord<record::team>(selectTeamId);
        if (team && !IsIdle(*team)) return FloatMsg("该队伍正忙！", false);
        if (!alertDesc.empty() && !haveAlert) {
            Confirm({.text = alertDesc, .ok = WeakCallback([this] {
                                            haveAlert = true;
                                            StartFight();
                                        })});
            return;
        }
        if (onStart) onStart();
        if (!Combats().field) return;
        *lastTeamId = selectTeamId;
        btnCombat->SetEnabled(false);
        const auto fight = [this](bool ok) {
            if (!ok) return btnCombat->SetEnabled(true);
            Combats().ShowFight(Combats().field, [done = onDone](const FieldPtr&) {
                if (done) done();
            });
        };
        Combats().CombatSetAtkArmy({CombatTeams().GetTeamInfoByData(selectTeamId)}, WeakCallback(fight));
        Combats().CacheBattleTeam(OwnTeams(), enemyTeams);
    }

    void Close() {
        if (Combats().field) Combats().field->BattleEnd(true, true);
        CloseSecondaryView(*this);
    }

    void ChangeTeam() {
        script::Table others = script::Table::New();
        for (const auto& team : Teams().GetAllTeams())
            if (IsIdle(*team) && team->dataId() != selectTeamId) others.Append(team->dataId());
        if (others.Length() == 0) return FloatMsg("没有空闲的队伍", false);
        AppStatic->createView("combat.uiteamselect", others, WeakCallback([this](CallArgs args) {
                                  selectTeamId = args[0].Int();
                                  Refresh();
                              }));
    }

    void FillUpTeam() {
        if (const auto team = GetRecord<record::team>(selectTeamId))
            DoTeamAutoAdd({team}, WeakCallback([this] { CheckSoldierAnimation(); }));
    }
};

const ViewClass singlePrepareView{"combat.uisingleprepare",
                                  {.layout = "ui/combat/single_prepare.csb", .popup = true},
                                  Make<UISinglePrepare>};

}  // namespace
