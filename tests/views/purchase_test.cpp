#include "app/controls/popup.h"
#include "app/views/base/purchase.h"
#include "engine/loadingbar.h"
#include "native/network.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/playerdatamgr.h"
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
            "playerReset");  // else the last test's lord seems to rise to his level
        world.Add("player", {{"dataId", 7}, {"level", 12}, {"gold", 500}, {"coin", 100}, {"soldierium", 0}});
        world.Add("item", {{"tmplId", 174}, {"stack", 3}});
        for (const TqrNetMsg& changes : world.TakeChanges()) NetWork::getInstance()->Deliver(changes);
        Step(0.1);
    }
    auto Said() {
        return [this](CallArgs args) { log += "ok" + (args.size() ? args[0].Text() : ""); };
    }
    static script::Table Goods(int tmplId,
                               int bought) {  // 308: 80 diamonds, 5 more with each; 402: soldierium
        return script::Table::New({{"tmplId", tmplId}, {"amount", bought}, {"buyAmount", 10}});
    }
};

}  // namespace

TEST_F(Purchases, SeveralGoodsCostMoreWithEachOne) {
    Open("base.view.uialertitembuybarrack", Goods(308, 2), Said());
    EXPECT_EQ(Text("lbVal"), "90");
    EXPECT_EQ(Text("labelAmount"), "1/8");
    Tap("btnPlus");
    Tap("btnPlus");
    EXPECT_EQ(Text("lbVal"), "285");  // 90 + 95 + 100
    Shot("buy_several");
    Tap("btnMax");
    EXPECT_EQ(Text("labelAmount"), "5/8");  // 500 of 500
    Tap("btSure");
    Step(0.3);
    EXPECT_EQ(log, "ok5");
    EXPECT_FALSE(Shows("btSure"));
}

TEST_F(Purchases, WhatIsMissingIsNamed) {
    Open("base.view.uialertitembuy", Goods(402, 0), Said());
    Shot("buy_one");
    Tap("btSure");
    EXPECT_EQ(log, "");
    EXPECT_TRUE(Shows("btSure"));
    Open("base.view.uialertlackofmoney", int(CURRENCY_TYPE::RMB));
    EXPECT_TRUE(Shows("btnGo"));
    EXPECT_FALSE(Shows("textGo"));
}

TEST_F(Purchases, AnItemIsUsedUpToWhatThePlayerHas) {
    ConfirmItem(174, {[](int amount) { return "用" + std::to_string(amount); }, [] { return 5; },
                      [this](int amount) { log += std::to_string(amount); }});
    Step(0.3);
    EXPECT_EQ(Text("lbAmount"), "3/3");
    Tap("btnMinus");
    EXPECT_EQ(Text("lbDesc"), "用2");
    Shot("use_item");
    Tap("btOk");
    Step(0.3);
    ConfirmItem(175, {[](int) { return ""; }, [] { return 5; }, nullptr});
    EXPECT_EQ(log, "2");
    EXPECT_FALSE(Shows("btOk"));  // an unknown item
    TakeErrors();
}

TEST_F(Purchases, RewardsAndPricesStandInRows) {
    AlertDropBuy({Drop(DROP_TYPE::Currency, CURRENCY_TYPE::Token, 10), Drop(DROP_TYPE::Item, 174, 1)},
                 {Cost(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 40)}, 2, [this] { log += "bought"; });
    Step(0.3);
    EXPECT_EQ(Text("lbBuyTime"), "今日已购买2次");
    Shot("buy_drops");
    Tap("btSure");
    EXPECT_EQ(log, "bought");
    Step(0.3);
    AlertBuy("立即完成？", CURRENCY_TYPE::RMB, 30, nullptr);
    Step(0.3);
    EXPECT_EQ(Text("costValue"), "30");
    Shot("buy_now");
    Tap("btCancel");
    Step(0.3);
    EXPECT_FALSE(Shows("costValue"));
}
