#include "record/goods.h"
#include "row/player.h"
#include "rules/economy/costmgr.h"

#include "app/controls/waitingutil.h"
#include "app/models/askforpayment.h"
#include "app/views/base/buyactpoint.h"
#include "app/views/base/floatbonus.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/activity.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "support/playerworld.h"

namespace {
using Lines = std::vector<std::string>;
struct CostTest : PlayerWorld {};
}  // namespace

TEST(Amounts, CanBeShortenedOrGrouped) {
    struct Case {
        double value;
        const char *shown, *grouped;
    };
    for (const Case& c : std::initializer_list<Case>{{0, "0", "0"},
                                                     {999, "999", "999"},
                                                     {9999, "9999", "9,999"},
                                                     {10000, "10.0K", "10,000"},
                                                     {999999, "999.9K", "999,999"},
                                                     {1000001, "1.00M", "1,000,001"},
                                                     {9999999, "9.99M", "9,999,999"},
                                                     {10000000, "10.0M", "10,000,000"},
                                                     {999999999, "999.9M", "999,999,999"},
                                                     {2000345000, "2.00B", "2,000,345,000"},
                                                     {123456789012, "123.4B", "123,456,789,012"}}) {
        EXPECT_EQ(ShortAmountText(c.value), c.shown);
        EXPECT_EQ(GroupedAmountText(c.value), c.grouped);
    }
}

TEST_F(CostTest, CostsAreCheckedAgainstCurrenciesAndItems) {
    Add<record::player>({.coin = 100, .crystal = 50, .honor = 3});
    Add<record::item>({.tmplId = 101, .stack = 7});
    SendChanges();
    EXPECT_TRUE(CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::Coin, 100).ok);
    EXPECT_EQ(CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, 51).owned, 50);
    EXPECT_TRUE(CostMgr::CheckCost(DROP_TYPE::Item, 999, 0).ok);
    EXPECT_FALSE(AskForPayment({DROP_TYPE::Hero, 311, 0}));
    EXPECT_EQ(TakeMessages(), Lines());

    EXPECT_FALSE(AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::Coin, 101}));
    EXPECT_FALSE(AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::Honor, 4}));
    EXPECT_FALSE(AskForPayment({DROP_TYPE::Item, 101, 8}));
    EXPECT_FALSE(AskForPayment({DROP_TYPE::Item, 999, 5}));
    EXPECT_EQ(TakeMessages(),
              (Lines{"view base.view.uialertlackofmoney", "-荣誉不足", "-醒神药剂不足", "-未知物品不足"}));

    EXPECT_EQ(CostMgr::GetCanCostAmount(DROP_TYPE::Item, 101, 3), 2);
    EXPECT_EQ(CostMgr::GetCanCostAmount(DROP_TYPE::Currency, CURRENCY_TYPE::Coin, 0), 0);
    EXPECT_EQ(CostMgr::GetCanCostAmount(DROP_TYPE::Currency, CURRENCY_TYPE::Coin, 101), 0);
}

TEST_F(CostTest, ActionPointsGrowBack) {
    auto& player = Add<record::player>({.crystal = 9, .actionpt = 100});
    SendChanges();
    ActPointMgr& points = ActPoints();
    // The player has all 300 action points, since none were ever spent.
    EXPECT_EQ(points.GetCurrentActPoint(CURRENCY_TYPE::ActionPt)->now, 300);
    EXPECT_FALSE(points.GetCurrentActPoint(CURRENCY_TYPE::Coin));
    EXPECT_EQ(points.GetCurrentActPoint(CURRENCY_TYPE::Crystal)->now, 9);

    auto& record = Add<row::actPoint>({.currencyType = 8, .freshTime = noon - 1000, .buyAmt = 3});
    struct Case {
        int64_t held, elapsed;
        double now;
        int64_t next;  // when the next point is added, in seconds after freshTime; 0: never
    };
    for (const Case& c : std::initializer_list<Case>{{100, 1000, 102, 1080},
                                                     {100, 720, 102, 1080},
                                                     {350, 1000, 350, 0},
                                                     {298, 3600, 300, 0},
                                                     {100, -500, 100, 0}}) {  // freshTime is in the future
        player.Set({.actionpt = c.held});
        record.Set({.freshTime = noon - c.elapsed});
        SendChanges();
        auto amount = points.GetCurrentActPoint(CURRENCY_TYPE::ActionPt);
        EXPECT_EQ(amount->now, c.now);
        EXPECT_EQ(amount->nextTime.value_or(noon - c.elapsed), noon - c.elapsed + c.next);
    }

    EXPECT_EQ(points.GetCurrentActPointBuyTmpl(8)->row.costValue(), 150);
    record.Set({.freshTime = noon - 86400});
    SendChanges();
    EXPECT_EQ(points.GetCurrentActPointBuyTmpl(8)->bought, 0);
    record.Set({.freshTime = noon, .buyAmt = 5});
    SendChanges();
    BuyActPoint(8);
    EXPECT_EQ(TakeMessages(), Lines{"-购买次数不足"});
}

TEST_F(CostTest, RewardsAreSortedMergedAndNamed) {
    DropList drops{{4, 10, 1}, {21, 0, 50}, {1, 2, 100}, {13, 0, 30}, {1, 1, 5}};
    DropManager::SortDropList(drops);
    EXPECT_EQ(drops, (DropList{{13, 0, 30}, {21, 0, 50}, {1, 1, 5}, {1, 2, 100}, {4, 10, 1}}));
    EXPECT_EQ(DropManager::MergeDropAry({{{1, 2, 100}, {2, 311, 1}}, {{1, 2, 50}, {1004, 0, 1}}}),
              (DropList{{2, 311, 1}, {1004, 0, 1}, {1, 2, 150}}));
    constexpr int64_t itemWithSubType = 3 << 16 | 4;
    EXPECT_EQ(Drops().GetDropName({itemWithSubType, 101, 1}), "醒神药剂");
    EXPECT_EQ(Drops().GetDropName({23, 311, 5}), "塞琳(魂)");
    EXPECT_EQ(Drops().GetDropName({1002, 1101, 5}), "掉落类型1002");
}

TEST_F(CostTest, PushedRewardsAreHandedOutOnce) {
    Drops();
    auto deliver = [](int key, int amount) {
        NetWork::getInstance()->Deliver(
            push::Remote_DropInfo{.key = key, .rewards = {{1, 2, static_cast<double>(amount)}}});
    };
    deliver(5, 10);
    deliver(5, 20);
    EXPECT_EQ(Drops().PopRemoteDrop(5), (DropList{{1, 2, 20}}));
    EXPECT_EQ(Drops().PopRemoteDrop(5), DropList());
    for (int key = 1; key <= 1000; ++key) deliver(key, 1);  // never taken, so the oldest ones are dropped
    EXPECT_EQ(Drops().PopRemoteDrop(1), DropList());
    EXPECT_EQ(Drops().PopRemoteDrop(1000).size(), 1u);
}

TEST_F(CostTest, GainsAreFoundByComparingRecords) {
    auto& player = Add<record::player>({.coin = 100, .crystal = 50});
    auto& potion = Add<record::item>({.tmplId = 101, .stack = 7});
    Add<record::item>({.tmplId = 101, .stack = 20});
    SendChanges();
    BonusSnapshot before = FloatBonusBefore();
    player.Set({.coin = 130, .crystal = 20});
    potion.Set({.stack = 9});
    Add<record::item>({.tmplId = 102, .stack = 1});
    SendChanges();
    FloatBonus(before);
    FloatDrop({DROP_TYPE::Currency, CURRENCY_TYPE::Iron, 5}, false);
    std::string second = GetManager<ItemManager>().GetItemName(102);
    EXPECT_EQ(TakeMessages(),
              (Lines{"+获得金币x30", "+获得醒神药剂x2", "+获得" + second + "x1", "-获得铁锭x5"}));
}

TEST_F(CostTest, AnActionReportsOnlyItsOwnGains) {
    engine::TheEngine().RunScene(engine::New<engine::Scene>());
    auto& player = Add<record::player>({.coin = 100});
    SendChanges();
    FloatBonus(FloatBonusBefore());
    player.Set({.coin = 130});
    SendChanges();
    EXPECT_EQ(TakeMessages(), Lines{"+获得金币x30"}) << "a gain whose records come late is reported";
    FloatBonus(FloatBonusBefore());
    StartWait();  // the player makes another request
    StopWait();
    player.Set({.coin = 200});
    SendChanges();
    EXPECT_EQ(TakeMessages(), Lines{});
}
