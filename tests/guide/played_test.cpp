// The first steps of a new lord, played as the hand shows them: from the login to the finished upgrade.
#include "app/controls/component/scenestack.h"
#include "app/models/city/cityviews.h"
#include "app/models/login/loginmanager.h"
#include "app/models/task/steplists.h"
#include "base/keyvalue.h"
#include "devserver/server.h"
#include "guide/guidegame.h"
#include "native/msgtag.h"
#include "rules/city/citythings.h"
#include "rules/economy/currencymanager.h"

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
        Until([&] { return !server.FirstLord(); }, 1);
        Game::TearDown();
    }
    void LogIn(const std::string& account = "new lord") {
        base::WriteKeyValues(base::TheFiles().WritablePath() + "savedLogin.xml",
                             {{"account", {account, false}}});
        scenestack.rootScene.clear();
        AppStatic->enterScene("MainScene");
        Step(0.1);
        Tap("btLogin");
        ASSERT_TRUE(InCity());
    }
    static bool InCity() {
        return Until([] { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); });
    }
    // Figures that load in the background show on pictures only.
    static void Look(const std::string& name) {
        if (!std::getenv("SHOTS")) return;
        Until([] { return false; }, 1);
        Shot(name + std::to_string(static_cast<int>(engine::TheEngine().VisibleSize().height)),
             engine::TheEngine().ScreenPixels());
    }
    void HearTheStory() {
        ASSERT_TRUE(Until([&] { return Shows("plot.uiplot"); }));
        EXPECT_FALSE(Shows("btHomeWork_1")) << "the work queue opens later";
        for (int line = 0; line < 3; ++line) {
            Step(1.5);
            ASSERT_TRUE(Shows("plot.uiplot"));
            Look("story" + std::to_string(line) + "_");
            Tap("plotMask");
        }
        ASSERT_TRUE(Until([&] { return !Shows("plot.uiplot"); }));
    }
    // Taps what the overlay lights, once the hand has come.
    void FollowTheHand(const std::string& shot) {
        ASSERT_TRUE(Until([&] { return Shows("guide.uiguidetask"); })) << shot;
        Step(0.5);
        ASSERT_TRUE(Shows("guide.uiguidetask")) << shot;
        Look(shot);
        Tap("touchArea");
        Step(0.5);
    }
    void FinishTheCamp() {
        FollowTheHand("dialog");
        ASSERT_TRUE(Until([&] { return StateOf(camp).upgradeTime > 0; }));
        FollowTheHand("bubble");
        ASSERT_TRUE(Until([&] { return StateOf(camp).level == 3; }));
        ASSERT_TRUE(Until([&] { return !Shows("guide.uiguidetask"); }));
        EXPECT_TRUE(OneRecord("task", {{"tmplId", 10002}})) << "the next task has come";
        SeeTheQueueOpen();
    }
    void SeeTheQueueOpen() {
        ASSERT_TRUE(Until([&] { return Shows("guide.uiguideopenfunc"); }));
        ASSERT_TRUE(Until([&] { return Find("imgHand").Opacity() == 255; }))
            << "the hand comes after the unlocking";
        ASSERT_TRUE(Shows("btHomeWork_1"));
        Step(0.2);
        Look("queue");
        Tap("touchArea");
        Step(0.5);
        EXPECT_TRUE(Shows("city.uicitycdgroup"));
        EXPECT_FALSE(Shows("guide.uiguideopenfunc"));
    }

    static constexpr int64_t camp = 103;
    dev::Server server;
};

}  // namespace

TEST_F(FirstSteps, LeadFromTheLoginToTheFirstUpgrade) {
    LogIn();
    HearTheStory();
    FollowTheHand("map");
    ASSERT_TRUE(Shows("city.uihallbuilding"));
    FinishTheCamp();
}

TEST_F(FirstSteps, GoOnAfterALostConnectionOnATablet) {
    engine::TheEngine().SetScreen({1024, 768});
    LogIn();
    HearTheStory();
    FollowTheHand("map");
    ASSERT_TRUE(Shows("city.uihallbuilding"));
    server.DropConnections();
    ASSERT_TRUE(Until([&] { return !Shows("city.uihallbuilding"); }));
    ASSERT_TRUE(InCity());
    FollowTheHand("map");
    ASSERT_TRUE(Shows("city.uihallbuilding"));
    FinishTheCamp();
}

TEST_F(FirstSteps, ATasksWayLeadsThroughTheDoorToItsBuilding) {
    LogIn("lord");
    engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
    Steps().DoTaskTmplGoTo(Tasks().GetTaskTmpl(10002).Sub("goto"));
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    ASSERT_TRUE(Until([&] { return Shows("city.uihallbuilding"); }));
    EXPECT_EQ(Text("lbBuildTitle"), "酒馆");
}

TEST_F(FirstSteps, TheQuickTaskLeadsToItsPlaceAndPaysOut) {
    LogIn("lord");
    ASSERT_TRUE(Until(
        [&] { return Shows("taskName") && Text("taskName").find("将酒馆升到4级") != std::string::npos; }));
    Step(1);
    Look("banner");
    Tap("taskNameBg");
    Step(1);
    EXPECT_TRUE(Shows("city.uihallbuilding"));
    Tap("btClose");
    Step(0.5);

    double coins = Currencies().GetCurrency(CURRENCY_TYPE::Coin);
    server.FirstLord()->Must("homebuilding", {{"tmplId", 102}}).Set("level", 4);
    server.FirstLord()->Sync();
    ASSERT_TRUE(Until([&] { return Text("taskName").find("领取奖励") != std::string::npos; }));
    Step(1);
    Look("claim");
    Tap("taskNameBg");
    ASSERT_TRUE(Until([&] { return Text("taskName").find("拥有8种士兵") != std::string::npos; }));
    Look("next");
    EXPECT_EQ(Currencies().GetCurrency(CURRENCY_TYPE::Coin), coins + 3000);
}

TEST_F(FirstSteps, TheServerFloatsTextsAndSendsThePlayerOnHisWay) {
    LogIn("lord");
    server.Push(TqrNetMsg(MSG_TAG::Base_PushFloatMsg).Write(1).Write(1).Write("恭喜"));
    server.Push(TqrNetMsg(MSG_TAG::Base_PushFloatMsg).Write(999).Write(1).Write("不"));
    server.Push(TqrNetMsg(MSG_TAG::Base_ClientOpt).Write(999).Write(0));  // this client lacks it
    ASSERT_TRUE(Until([&] { return Shows("floatText"); }));
    EXPECT_EQ(Text("floatText"), "恭喜");
}
