// The barracks and their shops, on the development server.
#include "app/controls/hintbase.h"
#include "engine/button.h"
#include "engine/text.h"
#include "record/activity.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/army/barrackmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {

struct Barracks : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        World().FindOrThrow<record::player>().Set({.gold = 5000, .soldierium = 5000});
        SyncWorld();
        SetPrices();
        AppStatic->enterScene("barrack.barrackscene");
        ASSERT_TRUE(RunUntil([&] { return Shows("barrack.uibarrackdrawshop") && Shows("lyShopItem_1"); }));
        Step(1);
        World()
            .FindOrThrow<record::barrackItem>({.itemIdx = 8})
            .Set({.tmplId = 308});  // the other items are random
        SyncWorld();
    }
    // The tests' own prices, so that the game's can change.
    static void SetPrices() {
        const auto set = [](int64_t goods, int price, int growth) {
            Config("shopitem", goods).Set("buyAmount", 10);
            script::Table cost = Config("shopitem", goods).Sub("cost").Sub(1);
            cost.Set("cyValue", price), cost.Set("valueGrow", growth);
        };
        set(308, 80, 5);
        set(401, 120, 20);  // the first badge for soldierium
        script::Table camp = Config("shoptype/shop").Sub(3), exchange = Config("shoptype/shop").Sub(4);
        camp.Set("refreshCost", 50);
        exchange.Set("refreshCost", 20), exchange.Set("refreshCostGrow", 10);
    }
    static bool ShowsLabel(engine::Node& node, const std::string& name, const std::string& text) {
        if (auto* label = dynamic_cast<engine::Text*>(&node);
            label && node.IsNamed(name) && label->GetText() == text)
            return true;
        const auto& children = node.Children();
        return std::any_of(children.begin(), children.end(),
                           [&](const auto& child) { return ShowsLabel(*child, name, text); });
    }
    engine::Widget& OfLastGoods(const char* name) { return *FindWidgetIn(Find("lyShopItem_8"), name); }
    std::string Price() { return OfLastGoods("lbVal").ScriptText(); }
    std::string Left() { return OfLastGoods("lbAmt").ScriptText(); }
    static BarrackMgr& Camp() { return GetManager<BarrackMgr>(); }
    static int64_t Gold() { return PlayerRecord()->gold(); }
};

}  // namespace

TEST_F(Barracks, GoodsOfTheCampAreBoughtAndRefreshed) {
    TakeScreenshot("barrack_shop");
    int64_t gold = Gold();
    Tap(OfLastGoods("lbName"));  // 80 diamonds for the first one, and 5 more for each further one
    Step(0.5);
    Tap("btnPlus");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Gold() == gold - 165; }));
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagget") || Shows("activity.uiactivityget"); }));
    Step(0.1);
    EXPECT_EQ(Find("@currencygold").Find<engine::Text>("cyValue")->GetText(), "4835");
    TakeScreenshot("barrack_bought");
    TapAt({5, 5});
    Step(2.5);
    EXPECT_EQ(Left(), "剩余 8");
    Tap("btRefresh");
    Step(0.5);
    TakeScreenshot("barrack_refresh");
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return Gold() == gold - 215 && Left() != "剩余 8"; }));
}

TEST_F(Barracks, TheGoToButtonSaysIfItsShopIsAlreadyOpen) {
    const std::shared_ptr<ViewBase> crystal =
        AppStatic->createView("hint.hintcost", Drop(DROP_TYPE::Item, 153, 1));
    dynamic_cast<HintBase&>(*crystal).ShowHint({400, 320});
    Step(0.3);
    Tap("btGoto");
    EXPECT_TRUE(RunUntil([&] { return Shows("base.view.uibasefloatmsg"); }));
    EXPECT_TRUE(Shows("barrack.uibarrackdrawshop"));
}

TEST_F(Barracks, HoldingAllMonthlyCardsLowersPrices) {
    EXPECT_EQ(Price(), "80");
    for (int card : {101, 102})
        World().Add<record::paydailyreward>({.tmplId = card, .endTime = server.FirstLord()->Now() + 600});
    World().FindOrThrow<record::barrackItem>({.itemIdx = 8}).Set({.amount = 1});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Price() == "68"; }));  // 20 % off 85
    TakeScreenshot("barrack_sale");
    World()
        .FindOrThrow<record::paydailyreward>({.tmplId = 102})
        .Set({.endTime = server.FirstLord()->Now() - 1});
    World().FindOrThrow<record::barrackItem>({.itemIdx = 8}).Set({.amount = 2});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Price() == "90"; })) << "a single card gives no discount";
}

TEST_F(Barracks, APurchaseWindowClosesWithItsOffer) {
    for (int card : {101, 102})
        World().Add<record::paydailyreward>({.tmplId = card, .endTime = server.FirstLord()->Now() + 3});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Price() == "64"; }));
    const auto opened = [&] { return Shows("base.view.uialertitembuybarrack"); };
    Tap(OfLastGoods("lbName"));
    ASSERT_TRUE(opened());
    EXPECT_TRUE(RunUntil([&] { return Price() == "80" && !opened(); }))
        << "the discount and the purchase window end with the cards";
    Tap(OfLastGoods("lbName"));
    ASSERT_TRUE(opened());
    World().FindOrThrow<record::barrackItem>({.itemIdx = 8}).Set({.tmplId = 307});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !opened(); }))
        << "the purchase window closes when its goods are replaced";
    Tap("btRefresh");
    ASSERT_TRUE(Shows("base.view.uialert"));
    World().FindOrThrow<record::barrackItem>({.itemIdx = 8}).Set({.tmplId = 308});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !Shows("base.view.uialert"); }, 1))
        << "the question about a refresh closes when the goods change";
}

TEST_F(Barracks, SoldieriumIsExchanged) {
    Tap("btTab_2");
    ASSERT_TRUE(RunUntil([&] { return Shows("barrack.nodeexchange"); }));
    Step(1);
    TakeScreenshot("barrack_exchange");
    EXPECT_EQ(Text("price"), "20");
    EXPECT_EQ(Text("labelPrice"), "120");
    Tap("labelName");
    Step(0.5);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->soldierium() == 4880; }));
    Step(0.5);
    TapAt({5, 5});
    Step(0.5);
    EXPECT_TRUE(ShowsLabel(Scene(), "labelPrice", "140"));
    Tap("btnRefresh");
    EXPECT_TRUE(RunUntil([&] { return Text("price") == "30" && !ShowsLabel(Scene(), "labelPrice", "140"); }));
}

TEST_F(Barracks, TheCountrysShopAsksBeforeEachPurchase) {
    World().FindOrThrow<record::player>().Set({.honor = 5000});
    SyncWorld();
    Open("barrack.uinationmainshop");
    ASSERT_TRUE(RunUntil([&] { return Shows("barrack.nodeexchange"); }));
    Step(0.5);
    Tap("barrack.nodeexchange");
    Step(0.5);
    TakeScreenshot("barrack_country");
    ASSERT_TRUE(Shows("base.view.uialert"));
    EXPECT_TRUE(ShowsText("是否确认花费"));
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("购买成功"); }));
}

TEST_F(Barracks, AFreeDrawIsFollowedByPaidOnes) {
    World().FindOrThrow<record::barrack>().Set({.freeTime = server.FirstLord()->Now(), .halfChance = 1});
    SyncWorld();
    script::Value drop = Drop(DROP_TYPE::Item, 3103, 1);
    Open("barrack.barrackdrawresult", script::Table::List({drop, drop, drop, drop, drop, drop}), 1, 1, 201,
         50);
    EXPECT_FALSE(Shows("ndButton"));
    ASSERT_TRUE(RunUntil([&] { return Shows("ndButton"); }));
    Step(0.5);
    TakeScreenshot("barrack_draw");
    EXPECT_TRUE(ShowsLabel(Scene(), "labelPrice", "50"));
    EXPECT_TRUE(ShowsLabel(Scene(), "labelPrice", "101"));  // half of 201
    int64_t gold = Gold();
    Tap("btnDraw_1");
    EXPECT_TRUE(RunUntil([&] { return Gold() == gold - 50 && Shows("ndButton"); }));
}

TEST_F(Barracks, ItemsAreExchangedAndTakenApart) {
    auto owned = [] {
        auto item = OneRecord<record::item>({.tmplId = 3103});
        return item ? item->stack() : 0;
    };
    int64_t before = owned();
    const script::Table badge = Camp().m_tBarrackItem.at(3103);
    Open("barrack.barrackexchange", badge);
    Step(0.5);
    Tap("btnPlus");
    TakeScreenshot("barrack_exchange_one");
    Tap("btnBuy");
    ASSERT_TRUE(RunUntil([&] { return owned() == before + 2; }));
    EXPECT_EQ(PlayerRecord()->soldierium(), 5000 - 2 * badge.Int("price"));
    Step(0.5);
    Open("barrack.barrackdecompose", OneRecord<record::item>({.tmplId = 3103}));
    Step(0.5);
    Tap("btnMinus");
    TakeScreenshot("barrack_decompose_one");
    Tap("btnDecompose");
    EXPECT_TRUE(RunUntil([&] { return owned() == 1; }));
}

TEST_F(Barracks, ManyItemsAreTakenApartAtOnce) {
    constexpr int64_t human = 3103, undead = 3203;
    for (int64_t item : {human, undead})
        if (!OneRecord<record::item>({.tmplId = item}))
            World().Add<record::item>({.tmplId = item, .stack = 4});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::item>({.tmplId = undead}) != nullptr; }));
    Open("barrack.uibarrackdecompose");
    Step(0.5);
    const auto listed = [&](const char* page) {
        Tap(page);
        Step(0.2);
        std::set<int64_t> items;
        for (const script::Value& row : dynamic_cast<ListView&>(*Find("lyList").Children().front()).Rows())
            items.insert(row["tmplId"].Int());
        return items;
    };
    EXPECT_TRUE(listed("btRace_1").contains(undead));
    EXPECT_EQ(listed("btRace_2").size(), 0u) << "the page of items without a race is empty";
    EXPECT_TRUE(listed("btRace_3").contains(human) && !listed("btRace_3").contains(undead));
    EXPECT_TRUE(listed("btRace_4").contains(undead));
    EXPECT_EQ(dynamic_cast<engine::Button&>(Find("btRace_4")).GetTitle(), "亡灵");
    Tap("btShow");
    Tap("lyTab_2");  // selects all items on the page of human items
    Step(0.5);
    TakeScreenshot("take_apart");
    Tap("btDecompose");
    EXPECT_TRUE(RunUntil([] { return !OneRecord<record::item>({.tmplId = human}); }));
    EXPECT_TRUE(OneRecord<record::item>({.tmplId = undead}));
}
