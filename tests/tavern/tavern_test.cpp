// Tests recruiting heroes on the development server.
#include "app/controls/viewstack.h"
#include "app/models/guide/guideplaces.h"
#include "native/tags/lands.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "support/onlinegame.h"
#include "views/changedlayouts.h"

using namespace engine;

namespace {

struct TavernScreens : OnlineGame {
    void TearDown() override {
        while (ViewStack.size()) ViewStack.popView();
        OnlineGame::TearDown();
    }
    void Enter() {
        AppStatic->enterScene("tavern.uitavern");
        Step(0.5);
    }
    // Taps rare heroes away until all new heroes have been shown. Returns the number of rare ones.
    int WatchResult() {
        int rare = 0;
        bool done = RunUntil(
            [&] {
                if (Shows("tavern.uitavernrarehero")) {
                    Step(0.6);
                    Tap("touchNode");
                    Step(0.3);
                    ++rare;
                }
                return Shows("optTab_1") || Shows("optTab_2") || Shows("optTab_3");
            },
            30);
        EXPECT_TRUE(done);
        return rare;
    }
};

}  // namespace

TEST_F(TavernScreens, TheDailyDrawsRunOut) {
    if (auto* record = World().FindOne<record::tavern>()) World().Delete(*record);
    World().DeleteAll<record::item>();
    World().Add<record::tavern>({.refreshTime = server.FirstLord()->Now(),
                                 .amount = 1,
                                 .goldFreeTime = 4102444800,
                                 .criticalCount = 259});
    SyncWorld();
    Enter();
    EXPECT_EQ(Text("refreshTime").size(), 8u);
    TakeScreenshot("tavern");
    EXPECT_NE(Text("vBuyAmount").find("1"), std::string::npos);
    EXPECT_NE(Text("vvBuyCritical").find("6"), std::string::npos);
    const auto drawn = [&] {
        return FindGuidePlace(Find("tavern.uitavern"), script::Table::List({"draw"})).node;
    };
    EXPECT_EQ(drawn().get(), &Find("btBuy_1")) << "without a ticket the hand leads to the draw for crystals";
    size_t before = AllRecords<record::hero>().size();
    Tap("btBuy_1");
    WatchResult();
    EXPECT_EQ(AllRecords<record::hero>().size(), before + 1);
    TakeScreenshot("tavern_one");
    Tap("btBuy1");  // no draw is left
    Step(0.2);
    EXPECT_EQ(server.requests[MSG_TAG::Home_Tavern], 1);
    EXPECT_TRUE(Shows("base.view.uibasefloatmsg"));
    Tap("btClose");
    ASSERT_TRUE(RunUntil([&] { return !Shows("tavern.uitavernresult"); }));
    EXPECT_NE(Text("vBuyAmount").find("0"), std::string::npos);
    EXPECT_FALSE(drawn());
    World().FindOrThrow<record::tavern>().Set({.goldFreeTime = server.FirstLord()->Now() + 2});
    SyncWorld();
    EXPECT_FALSE(Shows("lbFree"));
    EXPECT_TRUE(RunUntil([&] { return Shows("lbFree"); }, 5)) << "the free draw comes while the player waits";
}

TEST_F(TavernScreens, TenDrawsAreShownOneAfterAnother) {
    Enter();
    Tap("btBuy_3");
    ASSERT_TRUE(RunUntil([&] { return Shows("tavern.uitavernrarehero"); }));
    EXPECT_FALSE(Shows("btBuy10"));
    Step(0.6);
    TakeScreenshot("tavern_rare");
    EXPECT_GT(WatchResult(), 1);
    Step(0.5);
    TakeScreenshot("tavern_ten");
    EXPECT_TRUE(Shows("optTab_3"));
    EXPECT_FALSE(Shows("tavern.uitavernrarehero"));
}

TEST_F(TavernScreens, ASingleSoulIsShownOnACard) {
    World().FindOrThrow<record::player>().Set({.gold = 1000000});
    SyncWorld();
    Enter();
    Tap("btBuy_2");
    WatchResult();
    for (int i = 0; i < 60 && Shows("labelLv"); ++i) {
        EXPECT_TRUE(Shows("nodeFigure"));
        Tap("btBuy1");
        WatchResult();
    }
    EXPECT_FALSE(Shows("labelLv") || Shows("nodeFigure"));
    Step(0.5);
    TakeScreenshot("tavern_soul");
    Tap("nodeIcon");
    EXPECT_TRUE(Shows("hint.hintcost")) << "a tap explains what souls are good for";
}

// In these layouts the card's animation changes nodes that the game fades in, and the price has no area of
// its own.
TEST_F(TavernScreens, RecruitsAndPricesShowInCustomLayouts) {
    ChangedLayouts layouts;
    layouts.Put("ui/tavern/tavern_result_node.csb", R"(<Node w="130" h="140">
        <Node name="#imageHead"/><Node name="#nodeIcon"/><Text name="#labelName"/><Text name="#labelLv" text="{1}"/><Node name="#nodeskeleton"/>
        <Animation name="show" frames="6"><Key node="labelName" frame="0" scale="0.4"/><Key node="labelName" frame="6" scale="1"/></Animation>
        </Node>)");
    std::string result = ChangedLayouts::Text("ui/tavern/tavern_result.csb");
    const std::string area = R"( w="190" h="42" cx="150" top="0")";
    ASSERT_NE(result.find(area), std::string::npos);
    layouts.Put("ui/tavern/tavern_result.csb",
                result.replace(result.find(area), area.size(), R"( x="550" y="109")"));
    World().FindOrThrow<record::player>().Set({.gold = 1000000});
    SyncWorld();
    Enter();
    Tap("btBuy_2");
    int common = 0;
    for (int draws = 0; draws < 20 && !common; ++draws) {
        if (draws) Tap("btBuy1");
        common = WatchResult() == 0;
        Step(0.5);
        EXPECT_FALSE(Shows("nodeFigure"));
        EXPECT_EQ(Find("labelName").Opacity(), 255);
        EXPECT_EQ(Find("labelName").WorldBox().height, Find("labelName").GetSize().height);
    }
    EXPECT_TRUE(common) << "20 draws without a common hero, the only kind with this effect";
    TakeScreenshot("tavern_artist");
    const Rect price = Find("ndCost_2").WorldBox(), button = Find("btBuy10").WorldBox();
    EXPECT_GT(price.width, 0);
    EXPECT_NEAR(price.x + price.width / 2, button.x + button.width / 2, 3);
}

TEST_F(TavernScreens, ARefusedDrawLeadsBackToTheTavern) {
    Enter();
    server.RefuseNext(MSG_TAG::Home_Tavern, "稍后再试");
    Tap("btBuy_1");
    ASSERT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::Home_Tavern] == 1; }));
    ASSERT_TRUE(RunUntil([&] { return !Shows("tavern.uitavernresult"); }));
    Tap("btBuy_1");
    WatchResult();
    EXPECT_TRUE(Shows("optTab_1"));
}

TEST_F(TavernScreens, ExhibitionsLeadToPreviews) {
    Enter();
    Tap("tavernExhibition_2");
    Step(0.5);
    TakeScreenshot("tavern_exhibition");
    TapAt({896, 430});  // the last visible hero
    Step(0.5);
    ASSERT_TRUE(Shows("tavern.uitavernexhibitiondetailinfo"));
    TakeScreenshot("tavern_detail");
    std::string last = Text("heroName");
    Tap("btSwapRight");
    Step(0.6);
    EXPECT_NE(Text("heroName"), last);
}

TEST_F(TavernScreens, SoulsAndHeroesAreBoughtInTheirShop) {
    Enter();
    Tap("btExchange");
    ASSERT_TRUE(RunUntil([&] { return Shows("barrack.nodeexchange"); }));
    World().Add<record::shopitem>(
        {.shopId = World().FindOrThrow<record::shop>({.tmplId = 1}).id(), .tmplId = 10013});
    Config("shopitem", 10013).Set("buyAmount", 1);
    World().FindOrThrow<record::player>().Set({.honor = 100000});
    SyncWorld();
    Step(1);
    TakeScreenshot("souls");
    size_t heroes = AllRecords<record::hero>().size();
    TapAt({160, 205});  // the last of the goods is a hero
    Step(0.5);
    TakeScreenshot("souls_hero");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Shows("tavern.uitavernrarehero"); }));
    EXPECT_EQ(AllRecords<record::hero>().size(), heroes + 1);
    Step(0.8);
    Tap("touchNode");
    ASSERT_TRUE(RunUntil([&] { return !Shows("tavern.uitavernrarehero"); }));
    Step(1.5);
    TakeScreenshot("souls_sold");
    EXPECT_TRUE(Shows("imgEmpty"));
    TapAt({160, 205});
    Step(0.3);
    EXPECT_FALSE(Shows("btSure")) << "the only copy of the hero was sold";
    std::string price = Text("labelGold");
    Tap("btnRefresh");
    EXPECT_TRUE(RunUntil([&] { return Text("labelGold") != price; }));
}

TEST_F(TavernScreens, EnoughSoulsBecomeTheHero) {
    Enter();
    Tap("btExchange");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnBook"); }));
    EXPECT_TRUE(Shows("bookDot"));
    Tap("btnBook");
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiherosoulnode"); }));
    Step(0.5);
    TakeScreenshot("souls_book");
    const size_t heroes = AllRecords<record::hero>().size();
    Tap("btExchange");  // heroes with enough souls come first
    ASSERT_TRUE(RunUntil([&] { return Shows("tavern.uitavernrarehero"); }));
    EXPECT_EQ(AllRecords<record::hero>().size(), heroes + 1);
    Step(0.8);
    Tap("touchNode");
    ASSERT_TRUE(RunUntil([&] { return !Shows("tavern.uitavernrarehero"); }));
    Step(0.5);
    TakeScreenshot("souls_called");
    EXPECT_FALSE(Shows("btExchange"));
}
