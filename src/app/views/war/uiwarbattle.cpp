#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/war/battle/battleground.h"
#include "app/views/war/battle/battlelines.h"
#include "app/views/war/battle/battlewall.h"
#include "app/views/war/battle/cityoverlay.h"
#include "app/views/war/battle/heldbattle.h"
#include "app/views/war/battle/teamdrops.h"
#include "config/warmap.h"
#include "message/battles.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

// The battle inside a city as two lines of teams. Its fights can be watched.
class UIWarBattle final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, watchBtn{*this, "watchBtn"};
    CityOverlay overlay{*this};
    BattleLines lines{*this};
    BattleGround ground{*this};
    BattleWall wall{*this, BattleWall::onLine};
    int64_t cityId = 0;
    PtrTo<record::warcitybattle> warCityBattle;
    // The wall's strength that is displayed now, followed by its later values. Each hit shows the next value.
    std::deque<double> durables;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        btClose->OnClick([] { ViewStack.openBottom(); });
        watchBtn->OnClick([this] { Watch(); });
        Campaign().WatchCityBattleIn(*this, cityId);
        if (const auto city = War().City(cityId)) durables.push_back(city->durable());
        // Registered before the refresh below, which shows a hit only if `durables` already contains the new
        // strength.
        ListenPlayerDataChange(*this, {"warcity"}, [this] {
            const auto city = War().City(cityId);
            if (city && (durables.empty() || durables.back() != city->durable()))
                durables.push_back(city->durable());
        });
        overlay.Open(cityId);
        ground.Open(cityId, HasWall(), lines.ndPosAtk[lines.ndPosAtk.Count()],
                    lines.ndPosDef[lines.ndPosDef.Count()]);
        lines.isDragged = [this] { return ground.Camera().m_bTouchMoved; };
        lines.hitsWall = [this] { return HitWall(); };
        ListenPlayerDataChange(*this, CityBattleRecords(), [this] { onUpdate(); });
        onUpdate();
        if (HasWall()) wall.Show(Strength());
        Campaign().Notices().battleTeamDropCallBack =
            WeakCallback([this](int64_t team, const DropList& drops, int64_t keepWin) {
                UIWarBattleTeam* winner = lines.Find(team);
                if (!winner) return;
                winner->updateKeepWin(keepWin);
                FloatTeamDrops(*lines.teamRoot, winner->Position(), drops);
            });
    }

    void onUpdate() {
        const auto battle = FindCityBattle(warCityBattle, cityId);
        if (!battle && warCityBattle) {
            ShowBattleResult(*this, std::exchange(warCityBattle, nullptr), overlay.defCountryId);
            if (WarTutorial().isGuide) TutorialSteps().finishGuide2();
            return;
        }
        if (!battle) return;
        if (!std::exchange(warCityBattle, battle)) lines.Clear();
        overlay.Update(*battle);
        const auto fights = [this](bool defends) {
            return OneRecord<record::warbattleteam>(
                       {.cityId = cityId, .battlePos = 1, .isDefence = defends ? 1 : 0}) != nullptr;
        };
        watchBtn->SetVisible(fights(true) && fights(false));
        TutorialSteps().clearEnterByGuide();
        if (watchBtn->IsVisible() && WarTutorial().isGuide) TutorialSteps().openGuide2(&*watchBtn);
        lines.Update(*battle, HasWall());
    }

    // ---- the wall

    double FullWallStrength() const { return War().GetWarMapTmpl(cityId).durable(); }
    bool HasWall() const { return FullWallStrength() > 0; }
    BattleWall::Strength Strength() const {
        const double full = FullWallStrength();
        return {durables.empty() ? full : durables.front(),
                warCityBattle ? warCityBattle->maxDurable() : full, full};
    }

    bool HitWall() {
        if (durables.size() < 2) return false;
        const double taken = durables[0] - durables[1];
        durables.pop_front();
        wall.PlayStrike([this, taken] { wall.ShowDamage(taken, overlay.rewarddevote, Strength()); });
        return true;
    }

    // ---- watching the present fight

    void Watch() {
        while (Combats().PopWatchCombat(cityId)) {}
        const auto hasCome = [city = cityId] { return Combats().IsWatchCombatExist(city); };
        const auto watch = WeakCallback([this, hasCome] {
            if (!hasCome()) return FloatMsg("camera disappear", false);
            if (warCityBattle) AppStatic->enterScene("war.uiwarbattlewatch", cityId, warCityBattle);
        });
        AskServer(*this, request::War_CityBattleWatchCombat{.begins = true},
                  [hasCome, watch] { AwaitRecords(hasCome, watch, WaitMode::PlayerWaits); });
    }
};

const ViewClass warBattleView{"war.uiwarbattle",
                              {.layout = "ui/campaign_battle/campaign_main.csb",
                               .autoLayout = true,
                               .music = "audio/music/worldcity.mp3",
                               .requireMore = GroundOfBattle},
                              Make<UIWarBattle>};

}  // namespace
