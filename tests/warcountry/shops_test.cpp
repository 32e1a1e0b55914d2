// Tests the country's two shops on the development server.
#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "native/tags/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/warshop.h"
#include "support/onlinegame.h"

namespace {
struct CountryShops : OnlineGame {
    record::warshop& WarShop() { return World().FindOrThrow<record::warshop>(); }
    static constexpr size_t silver = 5;  // place of the silver that is sold for coins
    static double Price() { return warshop::Offers().at(silver - 1).price.value; }
    void TapSilver() {
        engine::Node& button = *Find("lyGoods_" + std::to_string(silver)).Find("btBuy");
        Tap(button);
    }
};
}  // namespace

TEST_F(CountryShops, PricesOfTheExchangeRiseWithPurchases) {
    int64_t coin = PlayerRecord()->coin(), silver = PlayerRecord()->silver();
    double list = Price();
    for (auto [bought, factor] :
         {std::pair(0, 1.0), {9, 1.0}, {10, 1.2}, {19, 1.2}, {20, 1.5}, {50, 3.0}, {500, 3.0}}) {
        WarShop().Set({.buyAmount = bought, .refreshTime = ServerTime()});
        SyncWorld();
        EXPECT_DOUBLE_EQ(Price(), list * factor) << bought;
    }
    WarShop().Set({.refreshTime = ServerTime() - 86400});  // yesterday
    SyncWorld();
    EXPECT_DOUBLE_EQ(Price(), list);

    Open("war.country.uicountrywarshop");
    TapSilver();
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->silver() > silver; }));
    EXPECT_EQ(PlayerRecord()->coin(), coin - static_cast<int64_t>(list));
    EXPECT_EQ(warshop::BoughtToday(), 1);
    TakeScreenshot("warshop");
}

TEST_F(CountryShops, TheExchangeSellsAgainAfterItsCooldown) {
    int64_t limit = LogicGlobalDef.Int("WarShop_CdTimeLimit"),
            step = LogicGlobalDef.Int("WarShop_ClearCdCost");
    WarShop().Set({.buyCdTime = ServerTime() + limit + 60});
    SyncWorld();
    EXPECT_TRUE(warshop::IsBlocked());
    EXPECT_EQ(warshop::CooldownPrice(), (limit + 60 + step - 1) / step);
    Open("war.country.uicountrywarshop");
    EXPECT_TRUE(Shows("lbHot") && !Shows("lbBuy"));
    TapSilver();
    EXPECT_EQ(server.requests[MSG_TAG::WarShop_Buy], 0);
    TakeScreenshot("warshophot");
    Tap("btClear");
    ASSERT_TRUE(RunUntil([] { return !warshop::IsBlocked(); }));
    EXPECT_TRUE(RunUntil([&] { return Shows("lbBuy"); }));
    EXPECT_EQ(warshop::CooldownPrice(), 0);
    EXPECT_TRUE(IsGray(Find("btClear")));
}

TEST_F(CountryShops, ThePanelShowsTheProgressTowardsALuckyPurchase) {
    Open("war.country.uicountry", 8);
    TapSilver();
    ASSERT_TRUE(RunUntil([&] { return Shows("lbGain"); }));
    Step(0.5);
    TakeScreenshot("warshopluck");
    EXPECT_EQ(Text("lbGain"), "暴击进度 +5%");
    EXPECT_FALSE(Shows("lbCount"));
    Step(2);
    EXPECT_FALSE(Shows("lbGain"));
    WarShop().Set({.specialCount = LogicGlobalDef.Int("WarShop_CriticalMax") - 1});
    SyncWorld();
    Step(2);
    WarShop().Set({.specialCount = 1});  // the count has started again
    SyncWorld();
    EXPECT_EQ(Text("lbGain"), "暴击进度 +10%");
    EXPECT_TRUE(Shows("lbCount"));
}

TEST_F(CountryShops, GoodsOfTheCountryShopAreBoughtAndRefreshed) {
    script::Table rules = Config("shoptype/shop").Sub(2);
    rules.Set("refreshCost", 20), rules.Set("refreshCostGrow", 10);
    Open("war.country.uicountryshop", 2);
    ASSERT_TRUE(RunUntil([&] { return Shows("btBuy"); }));
    TakeScreenshot("countryshop");
    for (auto* goods : World().All<record::shopitem>())
        if (goods != World().FindOne<record::shopitem>()) World().Delete(*goods);
    SyncWorld();
    int64_t honor = PlayerRecord()->honor();
    Tap("btBuy");
    Step(0.4);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->honor() < honor; }));
    int64_t gold = PlayerRecord()->gold();
    Step(0.5);
    Tap("btRefresh");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->gold() < gold; }));
    EXPECT_EQ(PlayerRecord()->gold(), gold - 20);
    ASSERT_TRUE(RunUntil([&] { return Text("lbRefreshPrice") == "30"; }));
}

// The tooltip's "Go" button also works from another page of the panel.
TEST_F(CountryShops, GoingToTheShopsGoodsOpensItsPage) {
    constexpr int exchange = 8, tonic = 101;
    Open("war.country.uicountry", exchange);
    const ViewPtr hint = AppStatic->createView("hint.hintcost", Drop(DROP_TYPE::Item, tonic, 1));
    dynamic_cast<HintBase&>(*hint).ShowHint({400, 320});
    Step(0.3);
    Tap("btGoto");
    EXPECT_TRUE(Shows("war.country.uicountryshop"));
    EXPECT_EQ(Text("FloatMsg"), "就在这个界面");
}
