// Tests which rewards of activities the player can take, according to records and tables.
#include "app/views/activity/wheelspin.h"
#include "config/activities.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/war/limitedhero.h"
#include "support/playerworld.h"

namespace {

constexpr int64_t day = 86400;

struct ActivityRules : PlayerWorld {
    record::player& player = Add<record::player>({.dataId = 7, .level = 12});
};

struct RechargeCase {
    int64_t event, refreshed, progress, taken, tier, value;
    bool reached, isTaken;
};

}  // namespace

TEST_F(ActivityRules, LoginRewardsRepeatEvery30Days) {
    SignDays& days = Activities().signDays;
    EXPECT_EQ(days.DayToClaim(), 1);
    struct Case {
        int64_t signedDays, last, due, round, taken;
    };
    auto& sign = Add<record::sign>({});
    for (const Case& c :
         std::initializer_list<Case>{{0, 0, 1, 1, 0},
                                     {30, noon - day, 31, 2, 0},
                                     {30, noon - 60, 0, 1, 30},
                                     {29, noon - 30 * day, 30, 1, 29},  // the same day of another month
                                     {210, noon - day, 0, 7, 30}}) {
        sign.Set({.amount = c.signedDays, .lastSignTime = c.last});
        SendChanges();
        SignDays::Round round = days.GetCurSignTmplAry();
        EXPECT_EQ(days.DayToClaim(), c.due) << c.signedDays;
        EXPECT_EQ(round.number, c.round) << c.signedDays;
        EXPECT_EQ(round.taken, c.taken) << c.signedDays;
        EXPECT_EQ(round.days.size(), 30u);
    }
    EXPECT_TRUE(days.AreAllClaimed());
}

TEST_F(ActivityRules, EachEventHasItsOwnConditionsForPaymentRewards) {
    using namespace RechargeActivityDef;
    RechargeRewards& rewards = Activities().recharges;
    auto& event = Add<record::recharge>({});
    for (const RechargeCase& c : std::initializer_list<RechargeCase>{
             // A daily event; yesterday's payments don't count.
             {2, noon - day, 500, 1, 1, 300, false, false},
             {2, noon - 60, 500, 1, 1, 300, true, true},
             {2, noon - day, 0, 0, 1, 0, true, false},     // needs no payment, only a login
             {9, noon - day, 500, 8, 4, 500, true, true},  // counts all payments
             {9, noon, 499, 0, 1, 500, false, false},
             {7, noon, 3, 0, 2, 3, true, false},   // counts days, not money
             {6, noon, 20, 0, 1, 3, true, false},  // each bit is a product: 3 and 5 were bought
             {6, noon, 20, 0, 1, 4, false, false},
             {6, noon, 20, 0, 1, 5, true, false},
             {777, noon, 500, 0, 1, 1, false, false}}) {
        event.Set({.actId = c.event,
                   .rechargeParam = c.progress,
                   .bitGetReward = c.taken,
                   .refreshTime = c.refreshed});
        SendChanges();
        auto tier = rewards.JudgeSingleRewardCanget(*OneRecord<record::recharge>(),
                                                    script::Table::New({{"id", c.tier}, {"value", c.value}}));
        EXPECT_EQ(tier.reached, c.reached) << c.event << " " << c.value;
        EXPECT_EQ(tier.taken, c.isTaken) << c.event << " " << c.value;
    }
}

TEST_F(ActivityRules, EveryLevelHasItsRewardTiers) {
    int bands = 0;
    for (int64_t group = 1; group <= 10030; ++group) {
        const auto rows = ConfigList<config::spendinglist>(group);
        if (!rows) continue;
        int64_t next = 1;
        for (const config::spendinglist& band : rows.Rows()) {
            EXPECT_EQ(band.fromlevel(), next) << group;
            next = band.tolevel() + 1;
            const auto& tiers = Activities().recharges.GetRechargeList(band.rechargegid());
            EXPECT_FALSE(tiers.empty()) << group;
            for (const config::spendingreward& tier : tiers)
                EXPECT_FALSE(ReadDrops(tier.dropList()).empty()) << group;
            ++bands;
        }
        EXPECT_EQ(next, 201) << group;
    }
    EXPECT_GE(bands, 177);
    EXPECT_TRUE(Activities().recharges.GetRechargeList(5).empty());
}

TEST_F(ActivityRules, MealsAreOfferedAtFixedHours) {
    Meals& meals = Activities().meals;
    auto at = [&](int hour, int minute) {
        SetTime(noon + (hour - 12) * 3600 + minute * 60);
        SendChanges();
    };
    SendChanges();
    EXPECT_EQ(meals.ActionPointOffer(), Meals::Offer::Open);
    player.Set({.acpointGetTime = noon + 1800});
    at(13, 59);
    EXPECT_EQ(meals.ActionPointOffer(), Meals::Offer::Taken);
    at(14, 0);
    EXPECT_EQ(meals.ActionPointOffer(), Meals::Offer::Closed);
    at(18, 0);
    EXPECT_EQ(meals.ActionPointOffer(), Meals::Offer::Open);

    // The second meal's time window begins right after the first one's. The player still has to wait between
    // the two meals for as long as the first window lasts.
    script::Table table = Config("activity/acttimedrop/activitytimedrop");
    table.Set(3, script::Table::New({{"from", 14}, {"to", 16}, {"actpoint", 20}, {"desc", "14:00-16:00"}}));
    Meals closeMeals;
    closeMeals.Load();
    table.Set(3, {});
    at(14, 20);
    EXPECT_EQ(closeMeals.ActionPointOffer(), Meals::Offer::Taken)
        << "a meal at half past twelve blocks the next one until half past two";
    at(14, 31);
    EXPECT_EQ(closeMeals.ActionPointOffer(), Meals::Offer::Open);

    EXPECT_FALSE(meals.CanTakeDinner());
    auto& dinner = Add<record::activitydinner>({.loginTime = noon - 2400});  // 11:20
    at(11, 50);
    EXPECT_FALSE(meals.CanTakeDinner());
    at(12, 5);
    EXPECT_TRUE(meals.CanTakeDinner());
    dinner.Set({.getTimes = 4, .refreshTime = noon});
    at(13, 0);
    EXPECT_FALSE(meals.CanTakeDinner());
    SetTime(noon + day);
    EXPECT_TRUE(meals.CanTakeDinner());
    SetTime(noon + day / 2 + 1800);  // half past midnight
    EXPECT_FALSE(meals.CanTakeDinner());
    for (auto [level, food] : {std::pair(0, 2025), {10, 36000}, {98, 365400}, {150, 368325}})
        EXPECT_EQ(meals.DinnerFood(level), food);
}

TEST_F(ActivityRules, DailyPacksAndTasksAreReadFromTheTables) {
    EXPECT_EQ(Activities().GetDailySellTemplate(37, 1).cyValue(), 100);
    EXPECT_EQ(Activities().GetDailySellTemplate(0, 5).cyValue(), 260);
    EXPECT_FALSE(Activities().GetDailySellTemplate(0, 6));
    EXPECT_FALSE(Activities().GetDailySellTemplate(-1, 1));
    EXPECT_EQ(Activities().GetTaskList(3), (std::vector<int64_t>{1301, 1302, 1303, 1304}));
    EXPECT_TRUE(Activities().GetTaskList(8).empty());
}

TEST_F(ActivityRules, EachScoreBelongsToOneRewardTier) {
    Add<record::dslimitedhero>({.tmplId = 725});  // the first event in the tables
    SendChanges();
    std::vector<LimitedHero::Tier> tiers = LimitedHero::Current()->Tiers();
    ASSERT_EQ(tiers.size(), 8u);
    for (auto [score, from] :
         {std::pair(0, 0), {99, 0}, {100, 100}, {2399, 1800}, {2400, 2400}, {90000, 2400}}) {
        EXPECT_EQ(std::count_if(tiers.begin(), tiers.end(),
                                [score = score](const auto& tier) { return tier.Contains(score); }),
                  1);
        EXPECT_TRUE(std::find_if(tiers.begin(), tiers.end(), [from = from](const auto& tier) {
                        return tier.from == from;
                    })->Contains(score));
    }
}

TEST_F(ActivityRules, RankBonusesDontDependOnTheOrderOfRows) {
    Add<record::dslimitedhero>({.tmplId = 725});
    SendChanges();
    const LimitedHero event = *LimitedHero::Current();
    script::Table rows = Config("activity/dslimitedherobonusrank", event.group);
    const script::Table first = rows.Sub(1), second = rows.Sub(2);
    rows.Set(1, second);  // tables may list the ranks in any order
    rows.Set(2, first);
    const std::map<int64_t, int64_t> bonuses = event.RankBonuses();
    rows.Set(1, first);
    rows.Set(2, second);
    EXPECT_EQ(bonuses.at(1), 200);
    EXPECT_EQ(bonuses.at(2), 120);
}

TEST(BigWheel, StopsOnTheResultAfterSomeRounds) {
    for (int result = 1; result <= WheelSpin::slots; ++result) {
        WheelSpin spin(5);
        int steps = 0, lit = 0;
        for (int frame = 0; frame < 2000 && !spin.HasStopped(); ++frame) {
            if (frame == 30) spin.SetResult(result);
            if (int next = spin.AdvanceToNextSlot(1.0 / 60)) lit = next, ++steps;
        }
        EXPECT_TRUE(spin.HasStopped());
        EXPECT_EQ(lit, result);
        EXPECT_GT(steps, 24);
        EXPECT_LE(steps, 24 + 2 * WheelSpin::slots);
    }
    WheelSpin endless(1);
    for (int frame = 0; frame < 2000; ++frame) endless.AdvanceToNextSlot(1.0 / 60);
    EXPECT_FALSE(endless.HasStopped());
}
