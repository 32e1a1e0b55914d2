// A war map with incomplete tables.
#include "app/controls/hintbase.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/login/loginmanager.h"
#include "designer/designersworld.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "support/screentexts.h"

struct DesignersWarMap : DesignersWorld {
    void Enter() {
        AppStatic->enterScene("campaignmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
        map = dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")).mapView.get();
    }
    UICampaignCity& LookAt(const char* kind, int64_t id) {
        const WarPlace* place = map->Nodes().Find(kind, id);
        map->MoveCamera(place->pos, false);
        RunUntil([&] {
            return map->Nodes().FindShownNode(*place) && map->Nodes().FindShownNode(*place)->IsVisible();
        });
        Step(1);
        TakeScreenshot("designer_war_" + std::to_string(id));
        return *map->Nodes().FindShownNode(*place);
    }
    CampaignMap* map = nullptr;
};

TEST_F(DesignersWarMap, PlacesWithoutPicturesCanBeTapped) {
    Enter();
    TapAt(LookAt(WarNode::City, 101).ToWorld({}));
    Step(0.5);
    EXPECT_TRUE(Shows("war.uihintcitywar"));
    HintBase::CloseHint();
    Step(0.3);
    TapAt(LookAt(WarNode::Barrier, *War().ClosedRoads().begin()).ToWorld({}));
    Step(0.5);
    EXPECT_TRUE(Shows("war.uihintwarpathbreak"));
    HintBase::CloseHint();
    Step(0.3);
    constexpr int64_t unnamedPicture = 102;
    TapAt(LookAt(WarNode::Farm, unnamedPicture).ToWorld({}));
    EXPECT_TRUE(RunUntil([&] { return Shows("campaignmap.uiwarcitypersonalbuilding"); }));
}

TEST_F(DesignersWarMap, FiefsWithoutPicturesYield) {
    auto& market = World().FindOrThrow<record::warPrivateBuild>();
    market.Set({.rewardFreshTime = ServerTime() - 90000});
    SyncWorld();
    Enter();
    const engine::NodePtr bubble =
        FindVisibleNode(LookAt(WarNode::Farm, market.tmplId()), "collectContainer");
    ASSERT_TRUE(bubble);
    TapAt(bubble->ToWorld({bubble->GetSize().width / 2, bubble->GetSize().height / 2}));
    EXPECT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
}

TEST_F(DesignersWarMap, AMissingWarMapDoesntBlockTheGame) {
    World().FindOrThrow<record::warplayer>().Set({.watching = 1});
    SyncWorld();
    auto& login = GetManager<LoginManager>();
    ASSERT_EQ(login.GetFirstScene(), "campaignmap.mapscene");
    World().FindOrThrow<record::wartime>().Set({.warTmplId = 77});
    SyncWorld();
    EXPECT_NE(login.GetFirstScene(), "campaignmap.mapscene");
    EnterWar();
    EXPECT_TRUE(RunUntil([] { return ShowsText("功能暂未开启"); }));
}
