// The guides of later tasks. The tests tap only where the hand points.
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/steplists.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/mapscene.h"
#include "config/heroes.h"
#include "config/tasks.h"
#include "message/shops.h"
#include "record/activity.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/modes.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/city.h"
#include "row/season.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/tasks/taskmgr.h"
#include "support/onlinegame.h"

namespace {

struct Lessons : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        DispatchPlayerDataChangeImmediately("playerReset");  // no function counts as newly unlocked
    }
    // Moves the player's first line of tasks to `task`.
    void Begin(int64_t task) {
        auto& row = World().FindOrThrow<record::task>({.tmplId = 50223});
        row.Set({.tmplId = task, .value = 0});
        SyncWorld();
        ASSERT_TRUE(OneRecord<record::task>({.tmplId = task})) << "the task is completed already";
    }
    void Enter(const std::string& scene) {
        AppStatic->enterScene(scene);
        ASSERT_TRUE(RunUntil([&] { return Shows(scene) && !scenestack.IsChanging(); }));
    }
    bool IsLit(const std::string& name) {
        engine::Rect place = Find(name).WorldBox(), light = Find("touchArea").WorldBox();
        return light.Contains({place.x + place.width / 2, place.y + place.height / 2});
    }
    // Waits until a guide lights a place in `view`, at the node `name` if given, and taps it. Cells of lists
    // have no names.
    void Follow(const std::string& view, const std::string& name = "") {
        ASSERT_TRUE(RunUntil([&] {
            return Shows(view) && Shows("guide.uiguidetask") && (name.empty() || IsLit(name));
        })) << view
            << " " << name;
        for (int i = 0; i < 10; ++i) Step(0.1);  // waits until lists have cards and panels have grown
        TakeScreenshot("lesson_" + view + name);
        Tap("touchArea");
        Step(0.5);
        RunUntil([] { return !scenestack.IsChanging(); });
    }
};

}  // namespace

TEST_F(Lessons, TheTaskToUpgradeArchersIsGuidedToItsEnd) {
    World().FindOrThrow<record::soldier>({.tmplId = 1102}).Set({.level = 2});
    Begin(50023);
    Enter("city.uicity");
    Step(2);  // waits until the camera has come down
    Follow("city.uicity", "func_6");
    Follow("soldier.uisoldierlist");
    Follow("soldier.uisoldier", "btnUpLv");
    Follow("soldier.uisoldieruplv", "btUpgrade");
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::task>({.tmplId = 50007}) != nullptr; }));
}

TEST_F(Lessons, LeavingTheCityEarlyKeepsTheGuide) {
    World().FindOrThrow<record::soldier>({.tmplId = 1102}).Set({.level = 2});
    Begin(50023);
    Enter("city.uicity");
    Enter("soldier.uisoldierlist");  // while the camera still comes down
    Follow("soldier.uisoldierlist");
    EXPECT_TRUE(RunUntil([&] { return Shows("soldier.uisoldier"); }));
}

TEST_F(Lessons, ABetterHeroIsProposedAsLeader) {
    auto& idle = World().FindOrThrow<record::hero>({.tmplId = 312});
    idle.Set({.level = 60});
    auto& task = World().FindOrThrow<record::task>({.tmplId = 50223});
    task.Set({.tmplId = 50018, .value = -1, .completeTmplId = 50018});
    SyncWorld();
    Enter("city.uicity");
    Follow("city.uicity", "func_7");
    Follow("team.uiteam");  // the team that needs the hero most
    Follow("team.uiteam", "nodeHero");
    Follow("team.uiteamcreate");
    Follow("team.uiteamcreate", "btSure");
    EXPECT_TRUE(RunUntil([&] { return OneRecord<record::team>({.heroId = idle.id()}) != nullptr; }));
}

TEST_F(Lessons, TheLivenessPanelLeadsToItsChests) {
    World().FindOrThrow<record::liveness>().Set({.liveValue = 100});
    Begin(50109);
    Enter("campaignmap.mapscene");
    Follow("campaignmap.mapscene", "lyActive");
    EXPECT_TRUE(RunUntil([&] {
        return Shows("guide.uiguidetask") && Shows("ndLivBonus_1") &&
               Find("ndLivBonus_1").WorldBox().Contains(Find("touchArea").ToWorld({1, 1}));
    }));
    TakeScreenshot("lesson_chests");
}

TEST_F(Lessons, TheGuideLeadsToTheCapitalsFiefs) {
    for (auto* fief : World().All<record::warplyPowerCity>()) World().Delete(*fief);
    Begin(50102);
    Enter("campaignmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("guide.uiguidetask"); }));
    Step(0.5);
    TakeScreenshot("lesson_capital");
    Tap("touchArea");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    Follow("war.uihintcitywar", "Button_2");
}

TEST_F(Lessons, TheFirstFiefComesBeforeNewSoldiers) {
    for (auto* fief : World().All<record::warplyPowerCity>()) World().Delete(*fief);
    for (auto* troop : World().All<record::teamsoldier>()) troop->Set({.amount = 1});
    World().DeleteAll<record::homesoldier>();
    auto& joiner = World().FindOrThrow<record::warjoiner>({.warPlayerId = PlayerId()});
    joiner.Set({.totalDevote = 0, .devote = 0});
    Begin(50102);
    Enter("city.uicity");
    EXPECT_TRUE(RunUntil([&] { return Shows("guide.uiguidetask") && IsLit("func_6"); }))
        << "without devotion for the fief, the hand leads to the soldiers";
    joiner.Set({.devote = 1000});
    SyncWorld();
    Follow("city.uicity", "btnTransfer");
}

TEST_F(Lessons, TheGuideLeadsToChoosingAFilledTeam) {
    for (auto* troop : World().All<record::teamsoldier>()) troop->Set({.amount = 0});
    SyncWorld();
    Enter("campaignmap.mapscene");
    const ViewPtr window = Open("war.uiwardispatchteam", 101, 1);
    Step(0.5);
    Tap("btAutoAdd");
    const auto place = [&] { return FindGuidePlace(*window, script::Table::List({"ready"})).node; };
    ASSERT_TRUE(RunUntil([&] { return place() != nullptr; }));
    Step(1);
    SimulateTap(*place());
    EXPECT_FALSE(place());
}

TEST_F(Lessons, NoGuidePointsAtYieldsWhileTheStoreIsFull) {
    constexpr int64_t coin = 2, barracks = 106, storehouse = 108;
    Enter("city.uicity");
    const auto isShown = [&](const char* kind, int64_t which) {
        return bool(FindGuidePlace(Find("city.uicity"), script::Table::List({kind, which})));
    };
    World().FindOrThrow<record::homebuilding>({.tmplId = storehouse}).Set({.level = 1});
    // The next level costs more than the storehouse holds.
    World().FindOrThrow<record::homebuilding>({.tmplId = barracks}).Set({.level = 4});
    World().FindOrThrow<row::calcore>({.currencyType = coin}).Set({.amount = 10});
    for (const bool isFull : {false, true}) {
        World().FindOrThrow<record::player>().Set(
            {.coin = isFull ? static_cast<int64_t>(StorageCapacity(coin)) : 0});
        SyncWorld();
        EXPECT_NE(isShown("yields", coin), isFull);
        EXPECT_NE(isShown("means", barracks), isFull);
    }
}

TEST_F(Lessons, AGuideToMissingMaterialsSurvivesAFight) {
    constexpr int64_t barracks = 106, storehouse = 108, raisesBarracks = 50510;
    World()
        .FindOrThrow<record::homebuilding>({.tmplId = storehouse})
        .Set({.level = 1});  // too small to collect any more
    World().FindOrThrow<record::homebuilding>({.tmplId = barracks}).Set({.level = 4});
    SyncWorld();
    World().FindOrThrow<record::player>().Set(
        {.coin = static_cast<int64_t>(UpgradeCosts(BuildingStateOf(barracks)).front().value) - 1,
         .wood = 1000000,
         .stone = 1000000});
    Begin(raisesBarracks);
    Enter("city.uicity");
    Steps().GoToTask(Tasks().GetTaskTmpl(raisesBarracks));
    Follow("city.uihallbuilding", "btClose");
    Follow("city.uicity", "btOutCity");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && Shows("guide.uiguidetask"); }));
    Step(1);
    TapAt({97, 141});  // the player walks elsewhere first
    Step(1);
    Follow("worldmap.mapscene");
    Follow("worldmap.ui.hintmonster", "btnCombat");
    Follow("combat.uisingleprepare");
    Follow("combat.combatscene", "btnStart");
    Follow("combat.combatscene", "btnClose");  // the page with the losses
    Follow("combat.combatscene", "btnClose");  // the page with the rewards
    Follow("worldmap.mapscene", "btnEnterCity");
    Follow("city.uicity");
    Follow("city.uihallbuilding");
    EXPECT_TRUE(RunUntil([] { return BuildingStateOf(barracks).upgradeTime > 0; }));
}

TEST_F(Lessons, AnUpgradedFiefBuildingLeadsToTheReward) {
    for (auto* building : World().All<record::warPrivateBuild>()) building->Set({.level = 1});
    Begin(50103);
    Enter("campaignmap.mapscene");
    Follow("campaignmap.mapscene");
    Follow("campaignmap.uiwarcitypersonalbuilding", "btUpgrade");
    Follow("campaignmap.uiwarcitypersonalbuilding", "btClose");
    EXPECT_FALSE(Shows("campaignmap.uiwarcitypersonalbuilding"));
}

TEST_F(Lessons, AGuideContinuesAfterAStoryInTheNextScene) {
    for (auto* fief : World().All<record::warplyPowerCity>()) World().Delete(*fief);
    Begin(50102);
    Enter("city.uicity");
    World().FindOrThrow<record::plot>().Set({.worldPlotId = 10004});
    SyncWorld();
    Steps().DoTaskTmplGoTo(Tasks().GetTaskTmpl(50102).goto_());
    ASSERT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); }));
    Step(2);
    EXPECT_FALSE(Shows("war.uihintcitywar"));
    Tap("plotMask");
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
}

TEST_F(Lessons, OtherRewardsAreTakenBeforeTheListCloses) {
    for (auto* fief : World().All<record::warplyPowerCity>()) World().Delete(*fief);
    Begin(50102);
    World().Add<record::task>({.tmplId = 62001, .value = -1, .completeTmplId = 62001});
    SyncWorld();
    Enter("city.uicity");
    Step(2);
    Open("task.uitask");
    Follow("task.uitask", "btnTask");
    Follow("task.uitask", "btClose");
}

TEST_F(Lessons, TheCameraReturnsLaterAfterEachDetour) {
    for (auto* fief : World().All<record::warplyPowerCity>()) World().Delete(*fief);
    Begin(50102);
    Enter("campaignmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("guide.uiguidetask"); }));
    const auto camera = [this] {
        return dynamic_cast<WarMapScene&>(Find("campaignmap.mapscene")).mapView->VisibleArea().x;
    };
    const float home = camera();
    // The hand waits longer each time, since a player who looks elsewhere again does so on purpose.
    for (const auto& [faraway, patience] : {std::pair{3, 10.f}, {2, 20.f}}) {
        Campaign().GoToCity(faraway);
        ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
        Step(1);
        const float there = camera();
        ASSERT_GT(std::abs(there - home), 500);
        TapAt({5, 320});
        ASSERT_TRUE(RunUntil([&] { return !Shows("war.uihintcitywar"); }));
        Step(patience - 2);
        EXPECT_NEAR(camera(), there, 1) << "the camera returned too early, before " << patience << " s";
        EXPECT_TRUE(RunUntil([&] { return std::abs(camera() - there) > 500; }))
            << "the camera didn't return after " << patience << " s";
        Step(1);
    }
}

TEST_F(Lessons, NoGuideLeadsToTrainingWithoutAFreePlace) {
    Begin(50051);
    Enter("city.uicity");
    Step(2);
    Follow("city.uicity", "func_6");
    for (int64_t place = 0; place < TrainSlotCount(); ++place)
        World().Add<record::trainsoldier>({.tmplId = 1102, .amount = 1, .endTime = ServerTime() + 900});
    SyncWorld();
    Follow("soldier.uisoldierlist", "btClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
    Step(4);
    EXPECT_FALSE(Shows("guide.uiguidetask"));
    Tap("taskQuick");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicitycdgroup"); }))
        << "the task leads to the soldiers in training";
    EXPECT_TRUE(Find("soldierWork_1").Children().back()->IsVisible());
    EXPECT_FALSE(Find("homeWork_1").Children().back()->IsVisible());
    CloseAllSecondaryViews();

    constexpr int64_t monthlyCard = 102;
    World().Add<record::paydailyreward>({.tmplId = monthlyCard, .endTime = ServerTime() + secondsPerDay});
    SyncWorld();
    Follow("city.uicity", "func_6");
}

TEST_F(Lessons, BadgesUnlockASoldierTypeWithAnyBarracks) {
    constexpr int64_t barracks = 106, gryphon = 1103, badge = 3103, unlocks = 50481;
    World().DeleteAll<record::soldier>({.tmplId = gryphon});
    World().FindOrThrow<record::homebuilding>({.tmplId = barracks}).Set({.level = 2});
    World().DeleteAll<record::item>({.tmplId = badge});
    World().Add<record::item>({.tmplId = badge, .stack = 20});
    Begin(unlocks);
    Enter("city.uicity");
    Steps().GoToTask(Tasks().GetTaskTmpl(unlocks));
    Follow("soldier.uisoldierlist");
    Follow("soldier.uisoldier", "btUnlock");
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::soldier>({.tmplId = gryphon}) != nullptr; }));
}

TEST_F(Lessons, GuidesSkipSoldierTypesWithAllStars) {
    constexpr int64_t barracks = 106, footmen = 1101, archers = 1102, stone = 1001, fourStars = 50555;
    for (auto* type : World().All<record::soldier>()) type->Set({.star = type->tmplId() == footmen ? 2 : 0});
    World().FindOrThrow<record::homebuilding>({.tmplId = barracks}).Set({.level = 5});
    World().DeleteAll<record::item>({.tmplId = stone});
    World().Add<record::item>({.tmplId = stone, .stack = 25});
    Begin(fourStars);
    Enter("city.uicity");
    Steps().GoToTask(Tasks().GetTaskTmpl(fourStars));
    Follow("soldier.uisoldierlist");
    Follow("soldier.uisoldier", "btnUpStar");
    Follow("soldier.uisoldierupstar", "btUpgrade");
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::soldier>({.tmplId = archers})->star() == 1; }));
}

TEST_F(Lessons, GuidesLeadOutWhenAllBooksAreUsed) {
    constexpr int64_t smallBook = 195;
    for (auto* hero : World().All<record::hero>()) hero->Set({.level = 1});
    for (int64_t book = smallBook; book < smallBook + 3; ++book)
        World().DeleteAll<record::item>({.tmplId = book});
    World().Add<record::item>({.tmplId = smallBook, .stack = 1});
    for (int64_t place = 0; place < Heroes().GetTrainTmpl().queueAmt(); ++place)
        World().Add<record::herotrain>({.endTime = ServerTime() + 9000});
    World().Add<record::herotraincrash>({.times = 9, .refreshTime = ServerTime()});
    Begin(50143);
    Enter("city.uicity");
    Step(2);
    Follow("city.uicity", "func_4");
    Follow("hero.uiherolist");
    Follow("hero.uihero", "btnOpenView");
    Follow("hero.uihero");
    ASSERT_TRUE(RunUntil([] { return !OneRecord<record::item>({.tmplId = smallBook}); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiheroupgradelevel"); }));
    Step(2);
    TapAt({5, 320});
    Follow("hero.uihero", "btBack");
    Follow("hero.uiherolist", "btnClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
    EXPECT_FALSE(RunUntil([&] { return Step(0.2), Shows("guide.uiguidetask"); }, 3));
}

TEST_F(Lessons, GuidesLeadFromSoulsBackToHeroes) {
    for (auto* hero : World().All<record::hero>()) hero->Set({.level = 1});
    World().Add<record::item>({.tmplId = 195, .stack = 1});
    Begin(50143);
    Enter("city.uicity");
    Step(2);
    Follow("city.uicity", "func_4");
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiherolist") && Shows("guide.uiguidetask"); }));
    EXPECT_FALSE(IsLit("btTab_1"));
    Tap("btTab_2");
    EXPECT_TRUE(RunUntil([&] { return IsLit("btTab_1"); }));
}

// The player's army may win, or the last team may leave, while the player still chooses which teams to send.
TEST_F(Lessons, GuidesLeadOutOfTheTeamsWhenTheTaskIsComplete) {
    Begin(50208);
    Enter("campaignmap.mapscene");
    Follow("campaignmap.mapscene");
    Follow("war.uihintcitywar");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwardispatchteam"); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("guide.uiguidetask") && IsLit("btDispatch"); }));
    auto& task = World().FindOrThrow<record::task>({.tmplId = 50208});
    task.Set({.value = -1, .completeTmplId = 50208});
    SyncWorld();
    Follow("war.uiwardispatchteam", "btClose");
    EXPECT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
}

TEST_F(Lessons, GuidesOpenTheCityOfABoxOnce) {
    Begin(50145);
    auto& box = World().FindOrThrow<row::wartreasure>();
    box.Set({.cityId = 101, .smallIsGet = 0});
    SyncWorld();
    Enter("campaignmap.mapscene");
    Steps().DoTaskTmplGoTo(Tasks().GetTaskTmpl(50145).goto_());
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("guide.uiguidetask") && IsLit("Button_1"); }));
    Step(1);
    TakeScreenshot("lesson_box");
    TapAt({5, 320});
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uihintcitywar"); }));
    EXPECT_FALSE(RunUntil([&] { return Shows("war.uihintcitywar"); }, 3));
}

TEST_F(Lessons, ATaskOfTheWarLeadsFromTheCityToItsTarget) {
    Enter("city.uicity");
    Steps().DoTaskTmplGoTo(Tasks().GetTaskTmpl(65003).goto_());
    EXPECT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && Shows("war.uihintcitywar"); }));
    TakeScreenshot("lesson_enemy");
}

TEST_F(Lessons, APurchaseCompletesItsTask) {
    Begin(50112);
    auto& shop = World().Add<record::shop>({.tmplId = 1});
    World().FindOrThrow<record::player>().Set({.honor = 100000});
    auto& goods = World().Add<record::shopitem>({.shopId = shop.id(), .tmplId = 10013});
    TellServer(request::Shop_Buy{.goodsId = goods.id()});
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::task>({.completeTmplId = 50112}) != nullptr; }));
}
