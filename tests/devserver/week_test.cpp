// A week of one lord's logins and purchases. Each reward is what the tables promise, once a day.
#include <unistd.h>

#include <filesystem>

#include "config/activities.h"
#include "config/equipment.h"
#include "devserver/economy.h"
#include "devserver/features/mail.h"
#include "devserver/features/payments.h"
#include "devserver/features/warseason.h"
#include "devserver/servertest.h"
#include "message/activity.h"
#include "message/city.h"
#include "message/mail.h"
#include "message/shops.h"
#include "record/activity.h"
#include "record/mail.h"
#include "row/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/tavernmgr.h"
#include "tests/support/examples.h"

namespace {

using namespace dev;

struct Week : ServerTest {};

}  // namespace

TEST_F(Week, TheWheelAndTheOffersRunOnTheirDays) {
    Server server;
    Lord& lord = server.FindOrCreateLord("newcomer");
    lord.FindOrThrow<record::player>().Set({.createTime = noon - 30 * 86400});
    std::string events;
    for (int today = 0; today < 28; ++today) {
        clock.Advance(86400);
        server.realm.Advance();
        events += lord.FindOne<record::bigwheel>() ? 'w' : lord.FindOne<record::greatvalue>() ? 'g' : '-';
        EXPECT_EQ(lord.All<record::recharge>().size(), 1u);
        if (auto* offer = lord.FindOne<record::greatvalue>())
            EXPECT_EQ(lord.All<record::greatvalueItem>({.greatvalueId = offer->id()}).size(), 4u);
    }
    EXPECT_EQ(std::ranges::count(events, 'w'), 7) << events;  // from Sunday to Saturday
    EXPECT_EQ(std::ranges::count(events, 'g'), 3) << events;
}

// Rewards that were paid for are sent by mail when the player doesn't take them.
TEST_F(Week, SendsUnclaimedRewards) {
    constexpr int64_t day = 86400, dailyEvent = 2, newcomers = 10000, pack = 4;
    Server server;
    Lord& lord = server.FindOrCreateLord("newcomer");
    Server::HandleLogin(lord);
    const auto letters = [&](int64_t event) {
        return lord.All<record::mail>({.name = Config<config::spendingevent>().Sub(event).name()});
    };
    const auto sleep = [&] { clock.Advance(day), server.realm.Advance(); };
    DeliverProduct(lord, pack);
    sleep();
    EXPECT_TRUE(letters(dailyEvent).empty());
    Server::HandleLogin(lord);
    ASSERT_EQ(letters(dailyEvent).size(), 1u) << "the reward for yesterday's purchase is sent by mail";
    for (int today = 1; today < 7; ++today) sleep();
    EXPECT_FALSE(lord.FindOne<record::recharge>({.actId = newcomers}));
    ASSERT_EQ(letters(newcomers).size(), 1u);
    EXPECT_EQ(letters(dailyEvent).size(), 2u)
        << "one letter for the second login, and none for the days away";
    const script::Table reward = Config("activity/recharge/100000").Sub(1).Sub("dropList").Sub(1);
    const auto* gift =
        lord.FindOne<record::mailitem>({.mailId = letters(newcomers)[0]->id(), .param = reward.Int("param")});
    ASSERT_TRUE(gift);
    EXPECT_EQ(gift->value(), reward.Int("amount"));
    EXPECT_EQ(SendRequest(lord, request::Mail_Take{.mailId = letters(newcomers)[0]->id()}), "");
}

TEST_F(Week, EventsWithCurrentDatesComeFirst) {
    constexpr int64_t inApril2018 = 1524196800;
    clock.Advance(inApril2018 - noon);
    Server server;
    Lord& lord = server.FindOrCreateLord("newcomer");
    lord.FindOrThrow<record::player>().Set({.createTime = inApril2018 - 30 * 86400});
    Server::HandleLogin(lord);
    std::set<int64_t> events;
    for (const auto* event : lord.All<record::recharge>()) events.insert(event->actId());
    EXPECT_EQ(events, (std::set<int64_t>{5, 6, 7, 8}));
}

TEST_F(Week, SellsEachWeeklyPackOnce) {
    constexpr int64_t day = 86400, longest = 81, runs = 79, weekly = 203, ordinary = 201;
    Server server;
    Lord& lord = server.FindOrCreateLord("newcomer");
    lord.FindOrThrow<record::player>().Set({.createTime = noon - 30 * day});
    const auto longRun = [&] { return lord.FindOne<record::recharge>({.actId = longest}); };
    for (int64_t week = 0; !longRun() && week < runs; ++week) clock.Advance(7 * day), server.realm.Advance();
    ASSERT_TRUE(longRun());
    const auto tiers = ConfigList<config::spendingreward>(longRun()->gropId());
    EXPECT_GE((longRun()->endTime() + 1 - longRun()->beginTime()) / day, tiers.Rows().back().value());

    const auto bought = [&](int64_t product) {
        return lord.FindOrThrow<record::paytimelimit>({.tmplId = product - 200}).payTimes();
    };
    for (int64_t product : {weekly, ordinary}) DeliverProduct(lord, product);
    EXPECT_EQ(bought(weekly), 1);
    clock.Advance(7 * day);
    server.realm.Advance();
    EXPECT_EQ(bought(weekly), 0) << "the weekly pack is on sale again in a new week";
    EXPECT_EQ(bought(ordinary), 1);
}

TEST_F(Week, RewardsLoginsAndPurchases) {
    Server server;
    Realm& realm = server.realm;
    Lord& lord = server.FindOrCreateLord("lord");
    ShowExamples(lord, exampleEvents);
    realm.RunTransaction(lord, [&] { LeaveWar(lord); });  // the war would send mails, too
    const auto& player = lord.FindOrThrow<record::player>();
    auto brings = [&](const std::function<void()>& work) {
        const int64_t before = player.gold();
        work();
        return player.gold() - before;
    };
    constexpr int64_t day = 86400, dailyFirst = 3, diamonds = 4, monthCard = 102, growthPlan = 9;
    const script::Table pack = Activities().payments.Template(diamonds),
                        card = Activities().payments.Template(monthCard);

    EXPECT_EQ(brings([&] { DeliverProduct(lord, diamonds); }),
              2 * pack.Int("currencyValue") + pack.Int("redValue"))
        << "the first purchase of a month counts twice";
    EXPECT_EQ(brings([&] { DeliverProduct(lord, diamonds); }),
              pack.Int("currencyValue") + pack.Int("redValue"));
    EXPECT_EQ(brings([&] { DeliverProduct(lord, dailyFirst); }), 90);
    EXPECT_EQ(brings([&] { DeliverProduct(lord, dailyFirst); }), 60);
    EXPECT_EQ(brings([&] { DeliverProduct(lord, monthCard); }), card.Int("directCyValue"));
    EXPECT_EQ(brings([&] { DeliverProduct(lord, growthPlan); }), 0);
    for (int64_t timedPack : {201, 202, 203})
        EXPECT_EQ(brings([&] { DeliverProduct(lord, timedPack); }),
                  Activities().payments.Template(timedPack).currencyValue())
            << "a timed pack brings the amount that events count";
    EXPECT_GE(lord.FindOrThrow<record::greatvalue>().times(), 2 * 98);

    auto unclaimed = [&] { return lord.All<record::mail>({.name = "月卡奖励"}); };
    const int64_t signedBefore = lord.FindOrThrow<record::sign>().amount();
    for (int64_t today = 1; today <= 7; ++today) {
        EXPECT_EQ(lord.FindOrThrow<record::aimTask>().tmplId(), today);
        EXPECT_EQ(SendRequest(lord, request::Activity_SignIn()), "");
        EXPECT_EQ(SendRequest(lord, request::Activity_SignIn()), "今日已签到");
        EXPECT_EQ(SendRequest(lord, request::Activity_GetActPointDrop()), "");
        EXPECT_EQ(SendRequest(lord, request::Activity_GetActPointDrop()), "这个时间点已经领取过");
        if (today != 3) {  // on day 3 the player forgets the month card's reward
            EXPECT_EQ(brings([&] {
                          EXPECT_EQ(SendRequest(lord, request::Activity_GetMonthReward{.tmplId = monthCard}),
                                    "");
                      }),
                      card.Int("currencyValue"));
            EXPECT_EQ(SendRequest(lord, request::Activity_GetMonthReward{.tmplId = monthCard}),
                      "今天已经领过奖励");
        }
        const size_t letters = unclaimed().size();
        clock.Advance(day);
        realm.Advance();
        EXPECT_EQ(unclaimed().size(), letters + (today == 3)) << today;
    }
    EXPECT_EQ(lord.FindOrThrow<record::sign>().amount(), signedBefore + 7);
    EXPECT_FALSE(lord.FindOne<record::aimTask>()) << "the goals end after seven days";
    EXPECT_EQ(brings([&] { SendRequest(lord, request::Mail_Take{.mailId = unclaimed().back()->id()}); }),
              card.Int("currencyValue"));
    const auto* forgotten = lord.FindOne<record::mail>({.name = "七日目标"});
    ASSERT_TRUE(forgotten) << "rewards that weren't taken are sent by mail";
    EXPECT_LE(lord.All<record::mailitem>(
                      {.mailId = forgotten->id(), .type = DROP_TYPE::Currency, .param = CURRENCY_TYPE::RMB})
                  .size(),
              1u)
        << "the diamonds of all goals are added up";
}

TEST_F(Week, MailsWithPaidRewardsDontExpire) {
    Server server;
    Lord& lord = server.FindOrCreateLord("new payer");
    constexpr int64_t day = 86400, monthCard = 102;
    DeliverProduct(lord, monthCard);
    for (int today = 0; today < 70; ++today) {
        clock.Advance(day);
        server.realm.Advance();
    }
    const auto letters = lord.All<record::mail>({.name = "月卡奖励"});
    EXPECT_GE(letters.size(), 29);
    const int64_t gold = lord.FindOrThrow<record::player>().gold();
    EXPECT_EQ(SendRequest(lord, request::Mail_Take{.mailId = letters.front()->id()}), "");
    EXPECT_GT(lord.FindOrThrow<record::player>().gold(), gold);
    dev::Send(lord, {.name = "another"});
    EXPECT_EQ(lord.All<record::mail>({.name = "月卡奖励"}).size(), letters.size() - 1)
        << "only the letter whose reward was taken is deleted";
}

TEST_F(Week, BuyingAChallengeDoesntDelayTheNextFreeOne) {
    Server server;
    Lord& lord = server.FindOrCreateLord("new fighter");
    constexpr int64_t hour = 3600;
    constexpr double one = 1;
    const auto passUntil = [&](int64_t time) {
        clock.SetDeviceTime(static_cast<double>(time));
        server.realm.Advance();
    };
    const auto held = [&] {
        ScopedRecordSource scope(lord);
        return *ActPoints().GetCurrentActPoint(CURRENCY_TYPE::ChallengeNum);
    };
    passUntil(noon + 10 * hour);
    lord.FindOrThrow<record::player>().Set({.gold = 1000});
    const auto all = static_cast<double>(lord.FindOrThrow<record::player>().challengeNum());
    server.realm.RunTransaction(
        lord, [&] { Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::ChallengeNum, all}}); });
    const int64_t next = held().nextTime.value();
    passUntil(noon + 13 * hour);
    EXPECT_EQ(SendRequest(lord, request::ActPint_Buy{.currency = CURRENCY_TYPE::ChallengeNum}), "");
    EXPECT_EQ(held().nextTime, next);
    passUntil(next - 1);
    EXPECT_EQ(held().now, one);
    passUntil(next);
    EXPECT_EQ(held().now, 2 * one);
    EXPECT_EQ(held().nextTime, next + 8 * hour);
    EXPECT_EQ(lord.FindOrThrow<row::actPoint>({.currencyType = CURRENCY_TYPE::ChallengeNum}).buyAmt(), 1);
}

// The lord who recruits most during the event gets the largest reward.
TEST_F(Week, RecruitingHeroesEarnsARank) {
    const auto run = Config<config::heroevent>(725);
    clock.Advance(run.fromTime() - 3600 - noon);
    Server server;
    Realm& realm = server.realm;
    Lord &first = server.FindOrCreateLord("lord of many heroes"),
         &second = server.FindOrCreateLord("lord of one"), &idle = server.FindOrCreateLord("lord of none");
    auto pass = [&](int64_t time) { clock.Advance(time - realm.Now()), realm.Advance(); };
    for (Lord* lord : {&first, &second, &idle}) Server::HandleLogin(*lord);
    for (Lord* lord : {&first, &second}) Give(*lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 100000}});
    EXPECT_EQ(SendRequest(first, request::Home_Tavern{.style = TavernMgr::PremiumDraw, .amount = 1}), "");
    EXPECT_EQ(first.FindOrThrow<record::dslimitedheroplayer>().times(), 0)
        << "a draw before the event doesn't count";
    pass(run.fromTime());
    EXPECT_EQ(SendRequest(first, request::DsLimitedHero_Take{.reward = 1}), "未达到领取条件");
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(SendRequest(first, request::Home_Tavern{.style = TavernMgr::PremiumDraw, .amount = 10}),
                  "");
    EXPECT_EQ(SendRequest(second, request::Home_Tavern{.style = TavernMgr::PremiumDraw, .amount = 10}), "");
    EXPECT_EQ(SendRequest(first, request::DsLimitedHero_Take{.reward = 1}), "");
    EXPECT_EQ(SendRequest(first, request::DsLimitedHero_Take{.reward = 1}), "奖励已领取");
    auto letters = [](Lord& lord) { return lord.All<record::mail>({.name = "限时橙将"}); };
    pass(run.toTime());
    pass(run.toTime() + 3600);
    ASSERT_EQ(letters(first).size(), 1u);
    ASSERT_EQ(letters(second).size(), 1u);
    EXPECT_TRUE(letters(idle).empty());
    auto gift = [&](Lord& lord) {
        return lord.FindOrThrow<record::mailitem>({.mailId = letters(lord)[0]->id()}).value();
    };
    EXPECT_EQ(gift(first), 3500 * 3);  // the tier from 200 points on, plus 200 percent for the first place
    EXPECT_EQ(gift(second), 2000 * 22 / 10);
    first.FindOrThrow<record::dslimitedheroplayer>().Set({.bitreward = 0});  // as if no reward had been taken
    pass(run.showTime());
    EXPECT_FALSE(first.FindOne<record::dslimitedhero>());
    EXPECT_EQ(letters(first).size(), 2u) << "rewards that were reached before the end are sent by mail";
}

TEST_F(Week, AGiftCodeGivesItsPackOnce) {
    Server server;
    Lord& lord = server.FindOrCreateLord("newcomer");
    EXPECT_EQ(SendRequest(lord, request::Activity_GiftCode{.code = "1"}), "");
    const int64_t coin = lord.FindOrThrow<record::player>().coin();
    EXPECT_EQ(SendRequest(lord, request::Activity_GiftCode{.code = "1"}), "奖励已领取");
    EXPECT_EQ(lord.FindOrThrow<record::player>().coin(), coin);
}

TEST_F(Week, AnOrderIsDeliveredExactlyOnce) {
    const std::string file = testing::TempDir() + std::to_string(getpid()) + "orders.realm";
    for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file + part);
    constexpr int64_t pack = 4, price = 6800;
    std::string order;
    int64_t buyer = 0, gold = 0;
    auto run = [&](const std::function<void(Server&)>& work) {
        Server server(0, file);
        work(server);
        server.worldFile->Save();
    };
    run([&](Server& server) {
        Lord& lord = server.FindOrCreateLord("lord of the store");
        buyer = lord.playerId();
        gold = lord.FindOrThrow<record::player>().gold();
        EXPECT_EQ(MakeOrder(server.realm, buyer, pack, 1), "") << "an order with a wrong price is refused";
        order = MakeOrder(server.realm, buyer, pack, price);
        EXPECT_EQ(SendRequest(lord, request::Activity_TempPay{.tmplId = pack, .cents = price}), "");
        const int64_t payment = lord.FindOrThrow<record::temppay>().id();
        EXPECT_EQ(SendRequest(lord, request::Activity_TempPayComplete{.paymentId = payment}), "尚未充值");
    });
    run([&](Server& server) {
        PayOrderNamedIn(server.realm, "paid: " + order);
    });  // the server ends before the delivery
    auto brought = [&](Server& server) {
        return server.realm.FindOrThrow(buyer).FindOrThrow<record::player>().gold() - gold;
    };
    constexpr int64_t doubled = 1360;
    run([&](Server& server) {
        EXPECT_EQ(brought(server), 0);
        server.realm.Advance();
        EXPECT_EQ(brought(server), doubled);
    });
    run([&](Server& server) {
        PayOrderNamedIn(server.realm, order);  // the same payment is reported again
        server.realm.Advance();
        EXPECT_EQ(brought(server), doubled);
        Lord& lord = server.realm.FindOrThrow(buyer);
        const auto& payment = lord.FindOrThrow<record::temppay>();
        PayOrderNamedIn(server.realm, payment.orderId());
        server.realm.Advance();
        EXPECT_EQ(SendRequest(lord, request::Activity_TempPayComplete{.paymentId = payment.id()}), "");
        EXPECT_EQ(brought(server), doubled + 680);
    });
}
