#include "app/controls/colorutil.h"
#include "app/controls/popup.h"
#include "app/views/base/purchase.h"
#include "changedlayouts.h"
#include "config/equipment.h"
#include "engine/loadingbar.h"
#include "native/network.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/config.h"
#include "support/game.h"
#include "support/playerrecords.h"

namespace {

struct Purchases : Game {
    PlayerRecords world;
    std::string log;
    void SetUp() override {
        Game::SetUp();
        auto& data = GetManager<PlayerDataMgr>();
        data._createSwap();
        data._doSwap();
        data.m_nPlayerID = 7;
        DispatchPlayerDataChangeImmediately(
            "playerReset");  // otherwise the previous test's player seems to gain levels
        world.Add<record::player>({.dataId = 7, .level = 12, .gold = 500, .coin = 100, .soldierium = 0});
        world.Add<record::item>({.tmplId = 174, .stack = 3});
        for (const TqrNetMsg& changes : world.TakeChanges()) NetWork::getInstance()->Deliver(changes);
        Step(0.1);
        script::Table price = Config("shopitem", 308).Sub("cost").Sub(1);
        price.Set("cyValue", 80), price.Set("valueGrow", 5);
    }
    auto Said() {
        return [this](CallArgs args) { log += "ok" + (args.size() ? args[0].Text() : ""); };
    }
    // Item 308 costs 80 diamonds, and 5 more for each one bought. Item 402 costs soldierium.
    static script::Table Goods(int tmplId, int bought) {
        return script::Table::New({{"tmplId", tmplId}, {"amount", bought}, {"buyAmount", 10}});
    }
};

}  // namespace

TEST_F(Purchases, EachFurtherItemOfAPurchaseCostsMore) {
    Open("base.view.uialertitembuybarrack", Goods(308, 2), Said());
    EXPECT_EQ(Text("lbVal"), "90");
    EXPECT_EQ(Text("labelAmount"), "1/8");
    Tap("btnPlus");
    Tap("btnPlus");
    EXPECT_EQ(Text("lbVal"), "285");  // 90 + 95 + 100
    TakeScreenshot("buy_several");
    Tap("btnMax");
    EXPECT_EQ(Text("labelAmount"), "5/8");  // costs all 500 diamonds
    Tap("btSure");
    Step(0.3);
    EXPECT_EQ(log, "ok5");
    EXPECT_FALSE(Shows("btSure"));
}

TEST_F(Purchases, ThePriceColorFollowsTheBalance) {
    const auto own = [this](int64_t gold) {
        world.FindOrThrow<record::player>().Set({.gold = gold});
        for (const TqrNetMsg& changes : world.TakeChanges()) NetWork::getInstance()->Deliver(changes);
        Step(0.2);
    };
    for (const char* popup : {"base.view.uialertitembuybarrack", "base.view.uialertitembuy"}) {
        own(500);
        Open(popup, Goods(308, 0), Said());
        const engine::Color payable = dynamic_cast<engine::Text&>(Find("lbVal")).TextColor();
        own(10);
        EXPECT_FALSE(dynamic_cast<engine::Text&>(Find("lbVal")).TextColor() == payable) << popup;
        if (Shows("btnMax")) EXPECT_TRUE(IsGray(Find("btnMax")));
        own(500);
        EXPECT_TRUE(dynamic_cast<engine::Text&>(Find("lbVal")).TextColor() == payable) << popup;
        if (Shows("btnMax")) EXPECT_FALSE(IsGray(Find("btnMax")));
    }
}

TEST_F(Purchases, APurchaseNeedsEnoughMoney) {
    Open("base.view.uialertitembuy", Goods(402, 0), Said());
    TakeScreenshot("buy_one");
    Tap("btSure");
    EXPECT_EQ(log, "");
    EXPECT_TRUE(Shows("btSure"));
    Open("base.view.uialertlackofmoney", int(CURRENCY_TYPE::RMB));
    EXPECT_TRUE(Shows("btnGo"));
    EXPECT_FALSE(Shows("textGo"));
}

TEST_F(Purchases, AnItemIsUsedUpToTheOwnedAmount) {
    ConfirmItem(174, {[](int amount) { return "用" + std::to_string(amount); }, [] { return 5; },
                      [this](int amount) { log += std::to_string(amount); }});
    Step(0.3);
    EXPECT_EQ(Text("lbAmount"), "3/3");
    Tap("btnMinus");
    EXPECT_EQ(Text("lbDesc"), "用2");
    TakeScreenshot("use_item");
    Tap("btOk");
    Step(0.3);
    ConfirmItem(175, {[](int) { return ""; }, [] { return 5; }, nullptr});
    EXPECT_EQ(log, "2");
    EXPECT_FALSE(Shows("btOk"));  // an unknown item
    TakeErrors();

    script::Table item = Items().GetItemTemplate(174);
    const script::Value icon = item["icon"];
    item.Set("icon", nullptr);  // as if it had no picture yet
    ConfirmItem(174, {[](int) { return "用"; }, [] { return 1; }, nullptr});
    item.Set("icon", icon);
    EXPECT_TRUE(Shows("btOk"));
}

TEST_F(Purchases, RewardsAndPricesStandInRows) {
    AlertDropBuy({Drop(DROP_TYPE::Currency, CURRENCY_TYPE::Token, 10), Drop(DROP_TYPE::Item, 174, 1)},
                 {Cost(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 40)}, 2, [this] { log += "bought"; });
    Step(0.3);
    EXPECT_EQ(Text("lbBuyTime"), "今日已购买2次");
    TakeScreenshot("buy_drops");
    Tap("btSure");
    EXPECT_EQ(log, "bought");
    Step(0.3);
    AlertBuy("立即完成？", CURRENCY_TYPE::RMB, 30, nullptr);
    Step(0.3);
    EXPECT_EQ(Text("costValue"), "30");
    TakeScreenshot("buy_now");
    Tap("btCancel");
    Step(0.3);
    EXPECT_FALSE(Shows("costValue"));
}

TEST_F(Purchases, PartsCanBePlacedSeparately) {
    ChangedLayouts layouts;
    layouts.Put("ui/base/alert_instant.csb", R"(<Node w="400" h="300"><Text name="#costValue"/>
        <Button name="#btSure" w="90" h="50" cx="-100"/><Button name="#btCancel" w="90" h="50" cx="100"/></Node>)");
    AlertBuy("立即完成？", CURRENCY_TYPE::RMB, 30, nullptr);
    Step(0.3);
    Tap("btCancel");
    Step(0.3);
    EXPECT_FALSE(Shows("costValue"));

    layouts.Put("ui/base/alert_instant_buy.csb",
                R"(<Node w="400" h="300"><Node name="#btNo@btCloseSecond" w="90" h="50"/>
        <Node name="#ndDrop@dropListH"/><Button name="#btSure" w="90" h="50"/></Node>)");
    AlertDropBuy({Drop(DROP_TYPE::Item, 174, 1)}, {}, {}, nullptr);
    Step(0.3);
    Tap("btClose");  // was added because "btNo" is a plain node and takes no taps
    Step(0.3);
    EXPECT_FALSE(Shows("btSure"));

    Open("base.view.uialertlackofmoney", int(CURRENCY_TYPE::Wood));
    TakeScreenshot("lacking_wood");
    EXPECT_TRUE(Shows("iconwood"));
    EXPECT_FALSE(Shows("icongold"));
    Tap("btClose");

    layouts.Put("ui/base/alert_confirm_purchase.csb",
                R"(<Node w="600" h="300"><Button name="#btSure" w="90" h="50"/>
        <Node name="#cost_1" x="20" y="20"><Text name="#lbVal" color="#102030"/></Node><Node name="#cost_2" x="300" y="20"><Text name="#lbVal"/></Node></Node>)");
    Open("base.view.uialertitembuy", Goods(308, 0), Said());
    EXPECT_EQ(dynamic_cast<engine::Text&>(Find("lbVal")).TextColor(), (engine::Color{0x10, 0x20, 0x30}));
    const engine::Rect price = Find("lbVal").WorldBox();
    EXPECT_NEAR(price.x + price.width / 2, 568, 1) << "a single price stands in the middle";

    layouts.Put(
        "ui/troops/troops_fatigue.csb",
        R"(<Node w="600" h="400"><Panel name="#bgImg" w="500" h="300"/><Panel name="#bgDesc" w="400" h="60"/>
        <Rich name="#lbDesc" wrap="100"/><Node name="#ndTop" x="300" y="350"/><Node name="#ndIcon" cx="-200"/><Text name="#lbAmount"/>
        <Panel name="#btnMinus" w="50" h="50" cy="-100"/><Button name="#btnPlus" w="50" h="50" cx="100" cy="-100"/></Node>)");
    ConfirmItem(174, {[](int amount) { return amount == 3 ? std::string(60, 'x') : "x"; }, [] { return 3; },
                      nullptr});
    Step(0.3);
    const auto heights = [this] {
        return std::vector{Find("bgImg").GetSize().height, Find("bgDesc").GetSize().height,
                           Find("ndTop").Position().y};
    };
    const std::vector high = heights();
    Tap("btnMinus");
    const std::vector low = heights();
    EXPECT_GT(high[0], low[0] + 20);
    EXPECT_EQ(high[1] - low[1], high[0] - low[0]);
    EXPECT_EQ(high[2] - low[2], high[0] - low[0]);
    TapAt(Find("ndIcon").ToWorld({}));
    EXPECT_TRUE(Shows("hint.hintcost"));
    TakeErrors();
}
