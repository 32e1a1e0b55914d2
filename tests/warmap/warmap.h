// The war map, in a season of the development server.
#pragma once
#include "app/controls/hintbase.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/login/loginmanager.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/mapscene.h"
#include "record/army.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/war/campaignmapmgr.h"
#include "support/fights.h"

constexpr int64_t home = 1, stronghold = 101, mill = 107, relay = 110, spring = 114;

struct WarMap : Fights {
    void Enter() {
        AppStatic->enterScene("campaignmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
        ASSERT_TRUE(RunUntil([&] { return Map().GetCityView(War().GetPlayerHomeCityIdNew()) != nullptr; }));
        Step(0.5);
    }
    // Lets up to `seconds` pass until the condition holds. Returns whether it does.
    bool Pass(int64_t seconds, const std::function<bool()>& holds, int64_t pace = 5) {
        for (; seconds > 0 && !holds(); seconds -= pace) {
            server.realm.timeOffset += pace;
            Step(0.05);
        }
        SyncClock();
        return holds();
    }
    // Ends the session, and begins a new one at `moment`.
    void ComeBackAt(int64_t moment) {
        auto& login = GetManager<LoginManager>();
        login.DoDisConnect();
        ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
        server.realm.timeOffset += moment - server.realm.Now();
        server.realm.Advance();
        GetManager<PlayerDataMgr>().lastPlayerID = -1;  // simulates a restart of the program
        login.loginSta = Sta_LsAllocate;
        login.Connect("127.0.0.1", server.Port());
        ASSERT_TRUE(RunUntil([&] { return server.FirstLord() && !scenestack.IsChanging(); }, 30));
        SyncClock();
        Step(2);
    }
    WarMapScene& TheScene() { return dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")); }
    CampaignMap& Map() { return *TheScene().mapView; }
    engine::Vec2 PlaceOf(int64_t city) { return Map().ScreenPosition(War().GetCityConfig(city)->pos); }
    void TapCity(int64_t city) {
        HintBase::CloseHint();  // closes the hint of another city
        Step(0.3);
        const auto isOpen = [&] { return Shows("war.uihintcitywar") && Campaign().openCityId == city; };
        // Tries several times, because news may cover the city or lead to another place.
        for (int taps = 0; taps < 10 && !isOpen(); ++taps) {
            if (taps > 0) CloseAllSecondaryViews(), HintBase::CloseHint();
            Map().MoveCameraToCity(city, {.animate = false});
            RunUntil(
                [&] { return Map().GetCityView(city) != nullptr && MsgDelegate.GetWaitingDesc().empty(); });
            Step(0.5);
            if (!Map().GetCityView(city)) continue;
            const engine::Node& picture = *Map().GetCityView(city)->BoundNode("lyIcon");
            TapAt(picture.ToWorld(
                {picture.GetSize().width / 2, picture.GetSize().height / 4}));  // a treasure may lie above
            Step(0.5);
        }
        ASSERT_TRUE(isOpen());
    }
    engine::NodePtr Bubble(int64_t plot) {  // the bubble over a fief that has yields
        UICampaignCity* node = Map().Nodes().FindShownNode(*Map().Nodes().Find(WarNode::Farm, plot));
        const engine::NodePtr bubble = node ? node->BoundNode("ndBubble") : nullptr;
        return bubble ? bubble->Find("collectContainer") : nullptr;
    }
    void MarchTo(int64_t city) {  // by taps on the map
        TapCity(city);
        Tap("Button_5");
        Step(0.5);
        Tap("btDispatch");
        ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
    }
    void TrainSoldiers() {
        const auto type = OneRecord<record::soldier>({.tmplId = 1101});
        Open("soldier.uisoldierrecruit",
             script::Table::New(
                 {{"tmplId", type->tmplId()}, {"level", type->level()}, {"star", type->star()}}));
        Tap("btnTrain");
        EXPECT_TRUE(RunUntil([&] { return !Shows("soldier.uisoldierrecruit"); }));
    }
};
