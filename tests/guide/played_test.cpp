// From the login to the task that the task bar shows.
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/models/login/loginmanager.h"
#include "app/models/steplists.h"
#include "app/views/city/cityviews.h"
#include "config/tasks.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "guide/guidegame.h"
#include "message/player.h"
#include "message/tasks.h"
#include "record/guide.h"
#include "record/player.h"
#include "row/city.h"
#include "rules/city/citythings.h"
#include "rules/economy/currencymanager.h"
#include "rules/tasks/taskmgr.h"
#include "support/screentexts.h"

namespace {

struct FirstSteps : Game {
    void SetUp() override {
        Game::SetUp();
        CityViews().lastBgInfo.reset();
        ForgetPlayer();
        script::SetGlobal("SERVER_PORT", server.Port());
    }
    void TearDown() override {
        GetManager<LoginManager>().DoDisConnect();
        RunUntil([&] { return !server.FirstLord(); }, 1);
        Game::TearDown();
    }
    void LogIn() {
        RememberAccount("lord");
        scenestack.rootScene.clear();
        AppStatic->enterScene("MainScene");
        Step(0.1);
        Tap("btLogin");
        ASSERT_TRUE(InCity());
    }
    static bool InCity() {
        return RunUntil([] { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); });
    }
    // Takes a picture after a second, in which figures load in the background.
    static void Look(const std::string& name) {
        if (!std::getenv("SHOTS")) return;
        RunUntil([] { return false; }, 1);
        TakeScreenshot(name + std::to_string(static_cast<int>(engine::TheEngine().VisibleSize().height)),
                       engine::TheEngine().ScreenPixels());
    }

    // Sets the player's coins and the coins that wait in the city.
    void SetCoins(int64_t coin, int64_t waiting) {
        dev::Lord& lord = *server.FirstLord();
        lord.FindOrThrow<record::player>().Set({.coin = coin});
        auto& yield = lord.FindOrThrow<row::calcore>({.currencyType = 2});
        yield.Set({.amount = waiting, .refreshTime = server.realm.Now()});
        lord.SendChanges();
        RunUntil([&] { return PlayerRecord()->coin() == coin; });
    }
    enum Hand { Away, Yields, Building, Gathering };
    static Hand HandAt() {
        const auto* overlay = dynamic_cast<GuideOverlay*>(Guides().guideView().get());
        if (!overlay) return Away;
        if (overlay->tmpl().Sub("at").Text(1) == "gathering") return Gathering;
        const engine::NodePtr place =
            FindGuidePlace(*FindSceneView("city.uicity"), overlay->tmpl()["at"]).node;
        return place && place->IsNamed("collectContainer") ? Yields : Building;
    }

    dev::Server server;
};

}  // namespace

TEST_F(FirstSteps, ATaskLeadsIntoTheCityToItsBuilding) {
    LogIn();
    engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
    Steps().DoTaskTmplGoTo(Tasks().GetTaskTmpl(50210).goto_());
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uihallbuilding"); }));
    EXPECT_EQ(Text("lbBuildTitle"), "大使馆");
}

TEST_F(FirstSteps, OnlyOpenTasksAreAnnouncedAfterAPopup) {
    LogIn();
    Step(3);
    Tap("btTask");
    ASSERT_TRUE(RunUntil([&] { return Shows("task.uitask"); }));
    std::vector<std::string> names;
    for (const auto& [done, next] : {std::pair{50223, 50209}, {50209, 50228}}) {
        server.FirstLord()->FindOrThrow<record::task>({.tmplId = done}).Set({.tmplId = next});
        server.FirstLord()->FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 3});
        server.FirstLord()->SendChanges();
        Step(4);  // waits until the banner has slid in
        names.push_back("接受任务：" + Tasks().PickQuickTask().tmpl.name());
    }
    ASSERT_NE(names[0], names[1]);
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return ShowsText(names[1]); }));
    EXPECT_FALSE(ShowsText(names[0])) << "a completed task isn't announced";
}

TEST_F(FirstSteps, TheQuickTaskLeadsToItsPlaceAndPaysOut) {
    LogIn();
    server.FirstLord()->FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = 50209});
    server.FirstLord()->FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 3});
    server.FirstLord()->SendChanges();
    ASSERT_TRUE(RunUntil(
        [&] { return Shows("taskName") && Text("taskName").find("将兵营升到4级") != std::string::npos; }));
    Step(1);
    Look("banner");
    Tap("taskNameBg");
    Step(1);
    EXPECT_TRUE(Shows("city.uihallbuilding"));
    Tap("btClose");
    Step(0.5);

    double coins = Currencies().GetCurrency(CURRENCY_TYPE::Coin);
    server.FirstLord()->FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 4});
    server.FirstLord()->SendChanges();
    ASSERT_TRUE(RunUntil([&] { return Text("taskName").find("领取奖励") != std::string::npos; }));
    auto& chapter = server.FirstLord()->FindOrThrow<record::chapter>();
    const int64_t taken = chapter.tmplId();
    chapter.Set({.tmplId = taken - 1});
    server.FirstLord()->SendChanges();
    ASSERT_TRUE(RunUntil([&] { return Text("taskName") == "领取章节奖励"; }));
    Step(1);
    Tap("taskNameBg");
    ASSERT_TRUE(RunUntil([&] { return Shows("task.uitask"); }))
        << "the chapter's reward is taken on the page of tasks";
    Tap("btClose");
    chapter.Set({.tmplId = taken});
    server.FirstLord()->SendChanges();
    ASSERT_TRUE(RunUntil([&] { return Text("taskName").find("领取奖励") != std::string::npos; }));
    Step(1);
    Look("claim");
    Tap("taskNameBg");
    ASSERT_TRUE(RunUntil([&] { return Text("taskName").find("升到2星") != std::string::npos; }));
    Look("next");
    EXPECT_EQ(Currencies().GetCurrency(CURRENCY_TYPE::Coin), coins + 800);
}

TEST_F(FirstSteps, AStoryComesBeforeNewsWhileARewardSlidesIn) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    lord.FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = 50209});
    lord.FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 3});
    lord.SendChanges();
    Step(4);
    lord.FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 4});
    lord.FindOrThrow<record::plot>().Set({.cityPlotId = 8012});
    lord.SendChanges();
    Step(0.1);
    const auto isTold = std::make_shared<bool>();  // shared, since the callback outlives the test
    ShowWhenScreenIsFree(ScreenPriority::News, [isTold] { *isTold = true; });
    EXPECT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); }, 5));
    EXPECT_FALSE(*isTold) << "news waits, since the story would cover it";
}

TEST_F(FirstSteps, TheGuideLeadsToMaterialsForABuilding) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    lord.FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = 50209});
    lord.FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 3});
    SetCoins(0, 500);
    EXPECT_TRUE(RunUntil([&] { return HandAt() == Yields; }));
    SetCoins(0, 0);
    ASSERT_TRUE(RunUntil([&] { return HandAt() == Building; }));
    Step(1);
    Tap("touchArea");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uihallbuilding"); }));
    Step(4);
    Tap("btClose");
    Step(1);
    for (int i = 0; i < 5; ++i) {
        Step(1);
        EXPECT_EQ(HandAt(), Gathering) << "the hand stays, since the player can't pay for the building yet";
    }
    SetCoins(1000000, 0);
    EXPECT_TRUE(RunUntil([&] { return HandAt() == Building; }));

    const auto pointsOut = [] {
        const auto* overlay = dynamic_cast<GuideOverlay*>(Guides().guideView().get());
        return overlay && overlay->tmpl().Text("at") == "btClose";
    };
    lord.FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 4});
    lord.SendChanges();
    TapAt({5, 320});
    AppStatic->createView("city.uihallbuilding", City().GetBuildingTmpl(101));
    EXPECT_FALSE(RunUntil(pointsOut, 2)) << "no hand to a page that the player has opened";
}

TEST_F(FirstSteps, AClientGuideLeadsToMaterialsForAnUpgrade) {
    LogIn();
    server.FirstLord()->DeleteAll<record::task>();
    server.FirstLord()->FindOrThrow<record::homebuilding>({.tmplId = 106}).Set({.level = 3});
    SetCoins(0, 0);
    Guides().AddClientGuide(script::Evaluate(
        "{['city.uicity'] = {{at = {'building', 106}, gate = 'any', sortId = 1}}, ['city.uihallbuilding'] = {{at = {'raise', 106}, gate = 'any', sortId = 1}}}",
        "way"));
    ASSERT_TRUE(RunUntil([&] { return HandAt() == Building; }));
    Step(1);
    Tap("touchArea");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uihallbuilding"); }));
    Step(4);
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return HandAt() == Gathering; }));
    SetCoins(1000000, 0);
    EXPECT_TRUE(RunUntil([&] { return HandAt() == Building; })) << "the hand leads back to the building";
}

TEST_F(FirstSteps, NoGuideLeadsToAnotherMarketWhileOneIsBuilt) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    const script::Value wanted = script::Evaluate("{'unbuilt', 121}", "place");
    const auto leads = [&] {
        const GuidePlace place = FindGuidePlace(*FindSceneView("city.uicity"), wanted);
        return place.node || place.show;
    };
    const std::array<int64_t, 2> plots{301, 311};
    const auto build = [&](int64_t built) {
        for (int64_t plot : plots) {
            auto& row = dev::FindOrAdd<record::homebuilding>(lord, {.tmplId = plot});
            row.Set({.level = 0, .upgradeTime = plot == built ? server.realm.Now() + 600 : 0});
        }
        lord.SendChanges();
    };
    for (int64_t plot : plots) {
        build(0);
        EXPECT_TRUE(RunUntil(leads));
        build(plot);
        EXPECT_TRUE(RunUntil([&] { return !leads(); }))
            << "no second field is asked for while one is being built";
    }
}

TEST_F(FirstSteps, TheListOfBuildingsScrollsToTheWantedOneWhileItOpens) {
    LogIn();
    AppStatic->createView("city.uihall");
    engine::Node& list = Find("city.uihall");
    const script::Value wanted = script::Evaluate("{'unbuilt', 125}", "place");
    ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(FindGuidePlace(list, wanted)); }));
    FindGuidePlace(list, wanted).show();
    Step(1);
    EXPECT_TRUE(IsOnScreen(*FindGuidePlace(list, wanted).node));
}

TEST_F(FirstSteps, AListThatIsOpenedAgainScrollsAgain) {
    LogIn();
    const script::Value way = script::Evaluate("{['city.uihall'] = {at = {'unbuilt', 125}}}", "way");
    for (int i = 0; i < 2; ++i) {
        AppStatic->createView("city.uihall");
        Guides().AddClientGuide(way);
        const auto isInSight = [&] {
            const GuidePlace place =
                FindGuidePlace(Find("city.uihall"), way.AsTable().Sub("city.uihall")["at"]);
            return place.node && IsOnScreen(*place.node);
        };
        EXPECT_TRUE(RunUntil(isInSight, 1)) << i;
        CloseAllSecondaryViews();
        Guides().AddClientGuide({});
        Step(1);
    }
}

TEST_F(FirstSteps, TheServerCanShowTextsAndStartGuides) {
    LogIn();
    server.Broadcast(push::Base_PushFloatMsg{.noticeId = 1, .texts = std::vector<std::string>{"恭喜"}});
    server.Broadcast(push::Base_PushFloatMsg{.noticeId = 999, .texts = std::vector<std::string>{"不"}});
    server.Broadcast(push::Base_ClientOpt{.tmplId = 999, .unused = 0});  // unknown to this client
    ASSERT_TRUE(RunUntil([&] { return Shows("FloatMsg"); }));
    EXPECT_EQ(Text("FloatMsg"), "恭喜");
    server.FirstLord()->DeleteAll<record::task>();  // the hand for a task would be shown first
    server.FirstLord()->SendChanges();
    constexpr int toTheBarracks = 205;
    server.Broadcast(push::Base_ClientOpt{.tmplId = toTheBarracks, .unused = 0});
    EXPECT_TRUE(RunUntil([] { return HandAt() == Building; }));

    constexpr int64_t soldiersMayRise = 6017;  // the id of a story
    AppStatic->enterScene("worldmap.mapscene");
    server.Broadcast(push::Base_ClientOpt{.tmplId = soldiersMayRise, .unused = 0});
    ASSERT_TRUE(
        RunUntil([&] { return scenestack.rootScene == "worldmap.mapscene" && !scenestack.IsChanging(); }));
    EXPECT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); }));
}
