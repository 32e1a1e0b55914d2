#include "app/controls/app.h"
#include "app/controls/timelineutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/combat/combattinyscene.h"
#include "app/views/war/battle/battleground.h"
#include "app/views/war/battle/battlewall.h"
#include "app/views/war/battle/heldbattle.h"
#include "app/views/war/battle/teamdrops.h"
#include "app/views/war/warbattle/fieldteams.h"
#include "app/views/war/warbattle/uiwarbattleui.h"
#include "base/log.h"
#include "config/warmap.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace warbattle {
namespace {

// The battle inside a city on a wide field. Each change of its record is shown as a short animation. They
// play one after the other, so the field may be behind the server.
class UIWarBattle final : public ViewBase {
    FieldTeams teams{*this};
    BattleGround ground{*this};
    BattleWall wall{*this, BattleWall::onField};
    Member<Node> ndCombatRoot{*this, "ndCombatRoot"};
    std::shared_ptr<UIWarBattleUI> uiView;
    int64_t cityId = 0;
    PtrTo<record::warcitybattle> warCityBattle;
    std::optional<int64_t> lastDurable;  // strength after the last stone that was shown
    BattleSteps steps{[this](BattleAnima anima, const BattleStep& step, const BattleStep* before) {
        return playBattleAnima(anima, step, before);
    }};

    struct Won {
        DropList drops;
        int64_t keepWin = 0;
    };
    std::map<int64_t, Won> pendingDrops;
    // The teams of the last fight, as long as their rewards may still arrive.
    int64_t lastDropAtkTeamId = 0, lastDropDefTeamId = 0;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        Campaign().WatchCityBattleIn(*this, cityId);
        uiView = AppStatic->createViewAs<UIWarBattleUI>("war.warbattle.uiwarbattleui", cityId);
        AddChild(uiView, 1);
        ground.Open(cityId, FullWallStrength() > 0, teams.ndPosAtk[teams.ndPosAtk.Count()],
                    teams.ndPosDef[teams.ndPosDef.Count()]);
        teams.isDragged = [this] { return ground.Camera().m_bTouchMoved; };
        ListenPlayerDataChange(*this, CityBattleRecords(), [this] { onUpdate(); });
        onUpdate();
        if (FullWallStrength() > 0) wall.Show(Strength());
        SetFrequenceCall(*this, 2, [this] { onUpdate(); });
        Campaign().Notices().battleTeamDropCallBack =
            WeakCallback([this](int64_t team, const DropList& drops, int64_t keepWin) {
                pendingDrops[team] = {drops, keepWin};
                for (int64_t* last : {&lastDropAtkTeamId, &lastDropDefTeamId}) {
                    if (*last != team) continue;
                    *last = 0;
                    return ShowDrops(team);
                }
            });
    }

    void onUpdate() {
        const auto battle = FindCityBattle(warCityBattle, cityId);
        if (battle) {
            warCityBattle = battle;
            steps.Record(*battle);
        } else if (!warCityBattle) {
            return;
        } else if (!steps.IsBusy()) {
            return ShowBattleResult(*this, std::exchange(warCityBattle, nullptr), uiView->defCountryId());
        }
        steps.PlayNextIfDue();
    }

    void EndAnimation(BattleAnima anima) {
        if (steps.EndAnimation(anima)) onUpdate();
    }

    std::optional<double> playBattleAnima(BattleAnima anima, const BattleStep& step,
                                          const BattleStep* before) {
        constexpr double warningSeconds = 5, throwSeconds = 5;
        if (anima == BattleAnima::DoCombat) return DoCombat(step);
        if (anima == BattleAnima::ThrowStone) return ThrowStone(step, before), throwSeconds;
        if (anima == BattleAnima::WarnCombat) return ShowWarning(), warningSeconds;
        const double seconds = teams.Move(step);
        Run(Sequence({Wait(seconds), Call([this] { EndAnimation(BattleAnima::Move); })}));
        return seconds;
    }

    void ShowWarning() {
        const ViewPtr warning = AppStatic->createView("base.view.uiemptyview",
                                                      "ui/campaign_battle/campaign_main_field_warning.csb");
        const Size screen = TheEngine().VisibleSize();
        warning->SetPosition(screen.width / 2, screen.height / 2);
        AddChild(warning, 2);
        PlayTimeline(*warning, "warning", WeakCallback([this, warning = warning.get()] {
            warning->RemoveFromParent();
            EndAnimation(BattleAnima::WarnCombat);
        }));
    }

    // ---- the fight of the two front teams

    std::optional<double> DoCombat(const BattleStep& step) {
        constexpr double longest = 90;
        const int64_t attacker = step.atkQueue[0], defender = step.defQueue[0];
        const script::Table camera = Combats().PopWatchCombat(cityId, attacker, defender);
        const FieldPtr field = camera ? Combats().BuildReplay(camera) : nullptr;
        if (!field) {
            printInfo("warbattle.uiwarbattle failed pop watch combat of team %d / %d", attacker, defender);
            return {};
        }
        const auto fight = AppStatic->createViewAs<CombatTinyScene>("combat.combattinyscene");
        const auto figures = [this](int64_t team) {
            UIWarBattleTeam* view = teams.Find(team);
            return view ? view->popCombatRes() : std::vector<NodePtr>();
        };
        fight->Play(*ndCombatRoot,
                    {.field = field,
                     .ended = WeakCallback([=, this](battle::RESULT) { showTeamDrop(attacker, defender); }),
                     .complete = WeakCallback([this, fight = fight.get()] {
                         fight->RemoveFromParent();
                         EndAnimation(BattleAnima::DoCombat);
                     }),
                     .attackers = figures(attacker),
                     .defenders = figures(defender),
                     .startTime = camera.Number("startTime")});
        for (bool defends : {false, true}) {
            const auto team = GetRecord<record::warbattleteam>(defends ? defender : attacker);
            if (battle::CombatHero* hero = field->GetTeamHero(defends); hero && team)
                hero->playerName = WarTeam::Of(team).name;
        }
        return longest;
    }

    // ---- the wall

    double FullWallStrength() const { return War().GetWarMapTmpl(cityId).durable(); }

    BattleWall::Strength Strength() const {
        const auto city = War().City(cityId);
        const double full = FullWallStrength();
        const double now = lastDurable ? static_cast<double>(*lastDurable) : city ? city->durable() : full;
        return {now, warCityBattle ? warCityBattle->maxDurable() : full, full};
    }

    void ThrowStone(const BattleStep& step, const BattleStep* before) {
        UIWarBattleTeam* thrower = before ? teams.Find(before->atkQueue[0]) : nullptr;
        const auto done = WeakCallback([this] { EndAnimation(BattleAnima::ThrowStone); });
        if (!thrower) {  // the battle went on while the player was away, and its teams have left
            lastDurable = step.durable;
            wall.Show(Strength());
            Run(Call(done));
            return;
        }
        thrower->throwStone(
            WeakCallback(
                [this, taken = before->durable - step.durable, left = step.durable, done](bool byChariot) {
                    lastDurable = left;
                    wall.ShowDamage(static_cast<double>(taken), uiView->rewarddevote(), Strength());
                    wall.PlayBlast(byChariot ? "skeleton/ui/warcritblast" : "skeleton/ui/warblast", done);
                }),
            before->atkQueue[0] != step.atkQueue[0], done);
    }

    // ---- the teams' rewards, which may arrive before or after the fight has been shown

    void showTeamDrop(int64_t attacker, int64_t defender) {
        lastDropAtkTeamId = attacker;
        lastDropDefTeamId = defender;
        ShowDrops(attacker);
        ShowDrops(defender);
    }

    void ShowDrops(int64_t team) {
        const auto won = pendingDrops.extract(team);
        if (!won) return;
        UIWarBattleTeam* view = teams.Find(team);
        if (!view) return printInfo("can't find warbattleteam %d", team);
        view->updateKeepWin(won.mapped().keepWin);
        FloatTeamDrops(*teams.teamRoot, view->Position(), won.mapped().drops);
    }
};

const ViewClass warBattleView{"war.warbattle.uiwarbattle",
                              {.layout = "ui/campaign_battle/campaign_main_field.csb",
                               .autoLayout = true,
                               .music = "audio/music/worldcity.mp3",
                               .requireMore = GroundOfBattle},
                              Make<UIWarBattle>};

}  // namespace
}  // namespace warbattle
