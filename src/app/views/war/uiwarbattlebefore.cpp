#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/features.h"
#include "app/views/war/battle/battleground.h"
#include "app/views/war/battle/battlesides.h"
#include "app/views/war/battle/battlewall.h"
#include "app/views/war/battle/citymarks.h"
#include "app/views/war/battle/ownteams.h"
#include "app/views/war/citylooks.h"
#include "app/views/war/uiwaroutwardnode.h"
#include "config/warmap.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityrecovery.h"

using namespace engine;

namespace {

// A city without a battle: its wall, its garrison, and the player's teams on their way to it.
class UIWarBattleBefore final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, watchBtn{*this, "watchBtn"},
        btDevoteReward{*this, "btDevoteReward"};
    Member<Node> ndDevote{*this, "ndDevote"}, teamRoot{*this, "teamRoot"};
    Maybe<Node> imgNotHolyCity{*this, "imgNotHolyCity"};
    Members<Node> ndPosAtk{*this, "ndPosAtk"}, ndPosDef{*this, "ndPosDef"};
    Members<TeamPanel> team{*this, "team"};
    BattleSides sides{*this};
    CityMarks marks{*this};
    HolyMark holy{*this};
    BattleGround ground{*this};
    BattleWall wall{*this, BattleWall::onField};
    int64_t cityId = 0;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        btClose->OnClick([] { ViewStack.openBottom(); });
        ground.Open(cityId, WallWithoutBonus() > 0, ndPosAtk[ndPosAtk.Count()], ndPosDef[ndPosDef.Count()]);
        // The reply also brings the city's public buildings.
        RequestTakenFiefCount(*this, cityId, [this](int64_t) { ShowStrength(); });
        ShowGarrison();
        ndDevote->SetVisible(false);
        imgNotHolyCity->SetVisible(false);
        watchBtn->SetVisible(false);
        sides.HideAttackers();
        Campaign().WatchCityBattleIn(*this, cityId);
        ListenPlayerDataChange(*this, {"warcitybattle", "warcitygatebattle", "warcity"},
                               [this] { EnterBattleScene(); });
        btDevoteReward->SetVisible(War().IsCityHomePlace(cityId));
        btDevoteReward->OnClick([] { OpenFeature("war.warrank.uirankingcity"); });
        onUpdate();
    }

    void EnterBattleScene() {
        ShowWhenScreenIsFree(ScreenPriority::News, *this,
                             [this] {  // waits, since the player may be choosing teams
                                 if (OneRecord<record::warcitybattle>({.cityId = cityId}))
                                     AppStatic->enterScene("war.warbattle.uiwarbattle", cityId);
                                 else if (OneRecord<record::warcitygatebattle>({.cityId = cityId}))
                                     AppStatic->enterScene("war.uiwaroutwardmain", cityId);
                             });
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        ShowStrength();
        sides.ShowDispatchButton(cityId);
        marks.Show(cityId);
        holy.Show(cityId);
        ShowOwnTeams<TeamPanel>(team, cityId, Teams().GetAllTeams(), nullptr);
    }

    void ShowGarrison() {
        const std::vector<script::Table> garrison = GarrisonOf(cityId, 1);
        if (garrison.empty()) return;
        const auto node =
            AppStatic->createViewAs<UIWarOutWardNode>("war.uiwaroutwardnode", -1, garrison.front());
        node->ShowCrossbow(std::max<int64_t>(
            1, garrison.front().Sub("weapons") ? garrison.front().Sub("weapons")[1]["level"].Int() : 1));
        node->isDragged = [this] { return ground.Camera().m_bTouchMoved; };
        node->SetPosition(PositionIn(*teamRoot, ndPosDef[2]));
        teamRoot->AddChild(node);
    }

    // ---- the city's strength, which recovers in big cities

    double WallWithoutBonus() const { return War().CityDefenceTmpl(cityId).durable(); }

    void ShowStrength() {
        const auto city = War().City(cityId);
        if (!city) return;
        sides.ShowDefender(city->countryId(), static_cast<int64_t>(GarrisonRecovery(*city).Now()));
        const double plain = WallWithoutBonus(), now = city->durable();
        if (plain <= 0) return;
        const bool recovers = War().IsWarBigCity(cityId) && now < plain;
        wall.Show({recovers ? WallRecovery(*city).Now() : now, plain, plain});
    }
};

const ViewClass warBattleBeforeView{
    "war.uiwarbattlebefore",
    {.layout = "ui/campaign_battle/campaign_main.csb", .autoLayout = true, .requireMore = GroundOfBattle},
    Make<UIWarBattleBefore>};

}  // namespace
