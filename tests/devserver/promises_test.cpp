// Checks that an ordinary lord gets what the first days promise.
#include "config/shops.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/warseason.h"
#include "devserver/markup.h"
#include "devserver/servertest.h"
#include "message/activity.h"
#include "message/alliance.h"
#include "message/camp.h"
#include "message/city.h"
#include "message/heroes.h"
#include "message/lands.h"
#include "message/season.h"
#include "message/shops.h"
#include "message/social.h"
#include "message/soldiers.h"
#include "message/tasks.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/mail.h"
#include "record/warmap.h"
#include "record/world.h"
#include "row/alliance.h"
#include "row/player.h"
#include "row/season.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/loans.h"
#include "rules/tasks/openfuncs.h"

namespace {

using namespace dev;

struct Promises : ServerTest {
    struct World {
        Server server;
        Lord &lord = server.FindOrCreateLord("newcomer"), &neighbour = server.FindOrCreateLord("neighbour");
        Listener device{lord};
    };
    std::unique_ptr<World> world;  // begins at noon
    void SetUp() override {
        ServerTest::SetUp();
        world = std::make_unique<World>();
        for (Lord* who : {&world->lord, &world->neighbour}) Server::HandleLogin(*who);
        world->lord.listener = &world->device;
    }
    void TearDown() override {
        world->lord.listener = nullptr;
        world = nullptr;
        ServerTest::TearDown();
    }
    void Pass(int64_t seconds) {
        for (int64_t left = seconds; left > 0; left -= 1800) {
            clock.Advance(static_cast<double>(std::min<int64_t>(left, 1800)));
            world->server.realm.Advance();
        }
    }
    static int64_t Balance(Lord& who, const char* purse) {
        return who.FindOrThrow<record::player>().Int(purse);
    }
};

}  // namespace

TEST_F(Promises, MealsAndDailyPricesAreAsPromised) {
    Lord& lord = world->lord;
    const auto& letter = lord.FindOrThrow<record::mail>();
    EXPECT_EQ(letter.time(), lord.Now());
    EXPECT_EQ(lord.FindOrThrow<record::playermail>({.type = 3}).curMailId(), letter.id())
        << "the mailbox has a dot for the first letter";

    Pass(3600);  // past a full hour
    Server::HandleLogin(lord);  // the dinner stays available after a new login
    const int64_t food = Balance(lord, "wood");
    EXPECT_EQ(SendRequest(lord, request::Activity_Online_GetDinnerReward()), "");
    EXPECT_GT(Balance(lord, "wood"), food);
    EXPECT_NE(SendRequest(lord, request::Activity_Online_GetDinnerReward()), "");

    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 100000}});
    for (const int64_t currency : {CURRENCY_TYPE::Crystal, CURRENCY_TYPE::Token})
        for (int day = 0; day < 3; ++day) {
            const int64_t gold = Balance(lord, "gold");
            EXPECT_EQ(SendRequest(lord, request::ActPint_Buy{.currency = currency}), "");
            EXPECT_EQ(gold - Balance(lord, "gold"), currency == CURRENCY_TYPE::Crystal ? 20 : 50)
                << "the price is reset each day";
            while (SendRequest(lord, request::ActPint_Buy{.currency = currency}).empty()) {}
            EXPECT_LE(gold - Balance(lord, "gold"), 300);
            // Lets the time pass until shortly after midnight.
            Pass(lord.DayOf(lord.Now()) + static_cast<int64_t>(secondsPerDay) + 300 - lord.Now());
        }
}

TEST_F(Promises, NightlyAllianceRewardsNeedNoLogin) {
    Lord& lord = world->lord;
    lord.realm().RunTransaction(lord, [&] {
        auto& alliance = lord.Add<record::guild>({.name = "Stars", .level = 1});
        AddMember(lord, alliance, AllianceRank::Leader);
    });
    for (int night = 0; night < 2; ++night) {
        lord.FindOrThrow<record::guildmember>().Set({.weekDevote = 10});
        Pass(secondsPerDay);
    }
    EXPECT_NE(lord.FindOrThrow<record::guildmember>().chest(), 0);
    EXPECT_EQ(lord.All<record::mail>({.name = Markup("联盟贡献奖励")}).size(), 1)
        << "the chest of the first night is sent by mail";
}

TEST_F(Promises, SchoolsAndBuildingsStrengthenHeroes) {
    Lord& lord = world->lord;
    constexpr int64_t school = 1080001, heroHall = 104;
    const auto attack = [&] {
        ScopedRecordSource scope(lord);
        const auto& hero = lord.FindOrThrow<record::hero>();
        return Heroes().GetHeroAttrs(hero.id(), hero.tmplId(), 0, 1)["attack"];
    };
    const double before = attack();
    lord.Add<record::building>({.tmplId = school, .status = 1});
    ASSERT_EQ(SendRequest(lord, request::Building_AttrSchoolCombat{.buildId = school}), "");
    EXPECT_EQ(attack(), before + 5);
    lord.realm().RunTransaction(
        lord, [&] { FindOrAdd<record::homebuilding>(lord, {.tmplId = heroHall}).Set({.level = 2}); });
    EXPECT_EQ(attack(), before + 5 + 6);
}

TEST_F(Promises, DinnerCanBeTakenAtMidnight) {
    Lord& lord = world->lord;
    Pass(12LL * 3600);
    EXPECT_EQ(SendRequest(lord, request::Activity_Online_GetDinnerReward()), "");
    EXPECT_NE(SendRequest(lord, request::Activity_Online_GetDinnerReward()), "")
        << "there is one meal after midnight, since the others belonged to the last day";
}

TEST_F(Promises, TheTaskToTrainAHeroAcceptsEveryTraining) {
    constexpr int64_t task = 50107, drillGround = 107;
    Lord& lord = world->lord;
    const int64_t hero = lord.FindOrThrow<record::hero>().id();
    lord.realm().RunTransaction(lord, [&] {
        lord.FindOrThrow<record::player>().Set({.level = 20});
        FindOrAdd<record::homebuilding>(lord, {.tmplId = drillGround}).Set({.level = 2});
    });
    const auto isDone = [&](const std::vector<TqrNetMsg>& requests) {
        lord.realm().RunTransaction(lord, [&] {
            lord.DeleteAll<record::task>();
            lord.DeleteAll<record::herotrain>();
            lord.Add<record::task>({.tmplId = task});
        });
        for (const TqrNetMsg& request : requests) {
            EXPECT_EQ(lord.FindOrThrow<record::task>().completeTmplId(), 0);
            EXPECT_EQ(SendRequest(lord, request), "");
        }
        return lord.FindOrThrow<record::task>().completeTmplId() == task;
    };
    const request::Hero_Train train{.heroId = hero};
    EXPECT_FALSE(isDone({train})) << "the task waits while the day's free speed-up is unused";
    EXPECT_TRUE(isDone({train, request::Hero_TrainComplete{.heroId = hero}}));
    EXPECT_TRUE(isDone({train, request::Hero_TrainCrash{.heroId = hero}}));
    EXPECT_TRUE(isDone({train})) << "without a free speed-up the training itself completes the task";
}

TEST_F(Promises, TasksCompletedInAdvanceCount) {
    constexpr int64_t archers = 1102, before = 50027, toTrain = 50024, academy = 103;
    Lord& lord = world->lord;
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Coin, 10000},
                {DROP_TYPE::Currency, CURRENCY_TYPE::Wood, 10000}});
    lord.realm().RunTransaction(lord, [&] {
        lord.DeleteAll<record::task>();
        lord.Add<record::task>({.tmplId = before, .value = -1, .completeTmplId = before});
    });
    ASSERT_EQ(SendRequest(lord, request::Soldier_Build{.tmplId = archers, .amount = 40}), "");
    const int64_t line = lord.FindOrThrow<record::task>().id();
    EXPECT_EQ(SendRequest(lord, request::Task_Complete{.taskId = line}), "");
    EXPECT_EQ(lord.FindOrThrow<record::task>().tmplId(), toTrain);
    EXPECT_EQ(lord.FindOrThrow<record::task>().value(), 40) << "soldiers in training count for the task";
    Pass(60);
    ASSERT_EQ(SendRequest(lord, request::Soldier_Build{.tmplId = archers, .amount = 60}), "");
    EXPECT_EQ(lord.FindOrThrow<record::task>().completeTmplId(), toTrain);

    const auto mayEnter = [&] {
        ScopedRecordSource scope(lord);
        return IdsOfOpenFuncs().contains(FuncDef_Barrack);
    };
    EXPECT_FALSE(mayEnter());
    lord.realm().RunTransaction(
        lord, [&] { FindOrAdd<record::homebuilding>(lord, {.tmplId = academy}).Set({.level = 1}); });
    EXPECT_TRUE(mayEnter());

    constexpr int64_t raisesMarket = 50587, secondMarket = 301;
    lord.realm().RunTransaction(lord, [&] {
        lord.Add<record::task>({.tmplId = raisesMarket});
        FindOrAdd<record::homebuilding>(lord, {.tmplId = secondMarket}).Set({.level = 3});
    });
    EXPECT_TRUE(lord.FindOne<record::task>({.completeTmplId = raisesMarket}));

    // One task raises the great hall. Its reward pays for the two recruits of the next task. Lords whose hall
    // already has the required level skip both tasks.
    constexpr int64_t hall = 101, beforeHall = 50512;
    constexpr int64_t behindRecruits = 50551;
    lord.realm().RunTransaction(lord, [&] {
        FindOrAdd<record::homebuilding>(lord, {.tmplId = hall}).Set({.level = 6});
        lord.DeleteAll<record::task>();
        lord.Add<record::task>({.tmplId = beforeHall, .value = -1, .completeTmplId = beforeHall});
    });
    EXPECT_EQ(SendRequest(lord, request::Task_Complete{.taskId = lord.FindOrThrow<record::task>().id()}), "");
    EXPECT_EQ(lord.FindOrThrow<record::task>().tmplId(), behindRecruits);
}

TEST_F(Promises, ATaskWithoutItsBadgesIsSkipped) {
    constexpr int64_t paysBadges = 50401, unlocks = 50481, next = 50402, badge = 3103;
    Lord& lord = world->lord;
    const auto& task =
        lord.Add<record::task>({.tmplId = paysBadges, .value = -1, .completeTmplId = paysBadges});
    ASSERT_EQ(SendRequest(lord, request::Task_Complete{.taskId = task.id()}), "");
    ASSERT_TRUE(lord.FindOne<record::task>({.tmplId = unlocks}));
    ASSERT_EQ(SendRequest(lord, request::Home_BarrackDecompose{.badges = {{badge, 1}}}), "");
    EXPECT_TRUE(lord.FindOne<record::task>({.tmplId = next}));
}

// The tutorial of the war ends two days after the season's beginning.
TEST_F(Promises, TheTutorialsEndDependsOnATakenCity) {
    constexpr int64_t takeIt = 50108, next = 50110, lesson = 3002, country = 1, siege = 10004;
    Lord& lord = world->lord;
    lord.realm().RunTransaction(lord, [&] {
        EnterSeason(lord, OpenSeason(lord.realm(), 1));
        JoinWar(lord, country);
    });
    for (const bool hasTakenIt : {false, true}) {
        lord.realm().RunTransaction(lord, [&] {
            lord.DeleteAll<record::task>();
            lord.FindOrThrow<record::player>().Set({.warGuide = 0});
            lord.FindOrThrow<record::plot>().Set({.worldPlotId = siege});
            lord.FindOrThrow<record::warcity>({.cityId = lesson})
                .Set({.countryId = hasTakenIt ? country : 0});
            lord.Add<record::task>({.tmplId = takeIt});
        });
        const int64_t coin = lord.FindOrThrow<record::player>().coin();
        EXPECT_EQ(SendRequest(lord, request::War_Guide_OverWarGuide{.reason = 1}), "");
        EXPECT_EQ(lord.FindOne<record::task>({.completeTmplId = takeIt}) != nullptr, hasTakenIt);
        EXPECT_EQ(lord.FindOne<record::task>({.tmplId = next}) != nullptr, !hasTakenIt);
        EXPECT_EQ(lord.FindOrThrow<record::player>().coin() > coin, !hasTakenIt)
            << "players who skip the task get coins for the next ones";
        EXPECT_EQ(lord.FindOrThrow<record::plot>().worldPlotId(), hasTakenIt ? siege : 0)
            << "only players who have taken a city hear the story about it";
    }
}

// Players who leave the king's tasks aside get other tasks, too.
TEST_F(Promises, TasksAlternateBetweenTheLandsAndTheCity) {
    constexpr int64_t kings = 50018, night = 43200, fifthOutpost = 1051005, heroHall = 104;
    Lord& lord = world->lord;
    lord.realm().RunTransaction(lord, [&] {
        lord.FindOrThrow<record::task>({.tmplId = 10001}).Set({.tmplId = kings});
        lord.FindOrThrow<record::openfunc>({.index = 0}).Set({.value0 = 1 << (FuncDef_Transport - 1)});
    });
    const auto latest = [&] { return lord.All<record::task>().back(); };
    const int64_t before = std::ssize(lord.All<record::task>());
    Pass(night);
    ASSERT_EQ(std::ssize(lord.All<record::task>()), before + 2);
    const int64_t works = latest()->id();
    lord.realm().RunTransaction(lord, [&] {
        FindOrAdd<record::building>(lord, {.tmplId = fifthOutpost}).Set({.status = 1});
        FindOrAdd<record::homebuilding>(lord, {.tmplId = heroHall}).Set({.level = 1});
    });
    const auto& outpost = lord.FindOrThrow<record::task>({.completeTmplId = 50400});
    EXPECT_LT(outpost.id(), works) << "the task in the lands comes before the city's";
    EXPECT_EQ(SendRequest(lord, request::Task_Complete{.taskId = outpost.id()}), "");
    EXPECT_GT(latest()->id(), works) << "the city's task comes after the one in the lands";
    EXPECT_EQ(latest()->tmplId(), 50401);
    EXPECT_EQ(SendRequest(lord, request::Task_Complete{.taskId = works}), "");
    EXPECT_EQ(latest()->tmplId(), 50502);
    const int64_t shown = lord.All<record::task>()[static_cast<size_t>(before)]->tmplId();
    Pass(2 * night);
    EXPECT_EQ(latest()->tmplId(), shown)
        << "a player for whom the next guards are too strong gets a task in the city";
}

TEST_F(Promises, TheHeroOfTheFirstPurchaseIsntDrawnEarlier) {
    constexpr int64_t cassan = 514;
    Lord& lord = world->lord;
    const auto findsSurely = [&] {
        lord.realm().RunTransaction(
            lord, [&] { lord.FindOrThrow<record::tavern>().Set({.goldFreeTime = 0, .criticalCount = 9}); });
        EXPECT_EQ(SendRequest(lord, request::Home_Tavern{.style = TavernMgr::PremiumDraw, .amount = 1}), "");
        return lord.All<record::hero>().back()->tmplId();
    };
    for (int newcomers = 0; newcomers < 20; ++newcomers) {
        EXPECT_NE(findsSurely(), cassan);
        lord.realm().RunTransaction(lord, [&] { lord.Delete(*lord.All<record::hero>().back()); });
    }
    int found = 0;
    for (int later = 0; later < 20; ++later) found += findsSurely() == cassan;
    EXPECT_GT(found, 0) << "players who never buy anything find this hero, too";
}

TEST_F(Promises, ExchangesAndLoansPayWhatTheyPromise) {
    Lord &lord = world->lord, &neighbour = world->neighbour, &idle = world->server.FindOrCreateLord("idle");
    Server::HandleLogin(idle);
    for (Lord* who : {&lord, &neighbour, &idle})
        ASSERT_EQ(SendRequest(*who, request::War_SelectCountry{.playerId = who->playerId(), .countryId = 1}),
                  "");
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, 1000}});
    const int64_t coin = Balance(lord, "coin");
    const int64_t coins = lord.FindOrThrow<record::warshopitem>({.tmplId = 501}).id();
    ASSERT_EQ(SendRequest(lord, request::WarShop_Buy{.goodsId = coins}), "");
    EXPECT_GE(Balance(lord, "coin"), coin + Config<config::shopitem>(501).dropAmount());

    constexpr int64_t storehouse = 108, embassy = 119;
    for (Lord* who : {&lord, &neighbour, &idle})
        lord.realm().RunTransaction(*who, [&] {
            for (int64_t building : {storehouse, embassy})
                FindOrAdd<record::homebuilding>(*who, {.tmplId = building}).Set({.level = 5});
        });
    int64_t amount = 0;
    {
        ScopedRecordSource scope(neighbour);
        amount = LoanLimit(CURRENCY_TYPE::Coin).most;
    }
    const auto wealth = [&](Lord& who) {
        SendRequest(who, request::Home_CollectAll{});
        return Balance(who, "coin");
    };
    const int64_t lenders = wealth(lord), borrowers = wealth(neighbour), others = wealth(idle);
    const auto lend = [&] {
        ASSERT_EQ(
            SendRequest(neighbour, request::Country_BorrowCreate{.playerId = neighbour.playerId(),
                                                                 .currency = int64_t{CURRENCY_TYPE::Coin},
                                                                 .amount = amount}),
            "");
        const int64_t wish = lord.FindOrThrow<record::countryBorrow>().id();
        ASSERT_EQ(SendRequest(lord, request::Country_BorrowLend{.playerId = lord.playerId(),
                                                                .borrowPlayerId = neighbour.playerId(),
                                                                .borrowId = wish}),
                  "");
    };
    lend();
    const auto& debt = lord.FindOrThrow<row::playerborrow>();
    const int64_t interest =
        debt.buildAmt() * static_cast<int64_t>(secondsPerDay) / debt.buildTime() - amount;
    EXPECT_GE(interest, amount / 10);
    Pass(25 * 3600);
    EXPECT_FALSE(lord.FindOne<row::playerborrow>());
    const int64_t usual = wealth(idle) - others;
    EXPECT_EQ(wealth(lord) - lenders, usual + interest) << "the repaid loan is added to what the store holds";
    EXPECT_EQ(wealth(neighbour) - borrowers, usual - interest);

    lend();
    Pass(3600 - 60);
    const int64_t fetched = wealth(neighbour);
    Pass(60);  // now an instalment is due
    const auto calls = [&] {
        constexpr int64_t market = 121;
        ScopedRecordSource scope(neighbour);
        return HasProduction(BuildingStateOf(market));
    };
    int minutes = 0;
    for (; !calls() && minutes < 60; ++minutes) Pass(60);
    EXPECT_TRUE(minutes > 10 && minutes < 60) << minutes;
    EXPECT_GT(wealth(neighbour), fetched) << "the market calls the player when there is something to fetch";
}

// The client counts down to midnight in a fixed time zone, wherever the server is.
TEST_F(Promises, TheNextWishComesExactlyAtMidnight) {
    Lord& lord = world->lord;
    world->server.realm.zone = 0;
    ASSERT_EQ(SendRequest(lord, request::War_SelectCountry{.playerId = lord.playerId(), .countryId = 1}), "");
    lord.FindOrThrow<row::wartreasure>().Set({.bigHasGet = 1});
    const auto offers = lord.All<record::Treasure>();
    const auto wish = [&] {
        return SendRequest(
            lord, request::War_WarTreasure_Wish{
                      .offerIds = {offers[0]->id(), offers[1]->id(), offers[2]->id(), offers[3]->id()}});
    };
    ASSERT_EQ(wish(), "");
    const int64_t left = 12 * 3600;  // until midnight in the client's zone, where it is noon now
    Pass(left - 1);
    EXPECT_EQ(lord.FindOrThrow<row::wartreasure>().hasWish(), 1);
    const int64_t next = lord.FindOrThrow<record::Treasure>().id(), untilItsMidnight = 8 * 3600;
    Pass(1);
    EXPECT_EQ(lord.FindOrThrow<row::wartreasure>().hasWish(), 0);
    Pass(untilItsMidnight);
    EXPECT_EQ(lord.FindOrThrow<record::Treasure>().id(), next)
        << "the offered treasures stay, since the player may have paid for them";
}

TEST_F(Promises, PowerCountsAllTeams) {
    Lord& lord = world->server.FindOrCreateLord("lord");
    auto& last = *lord.All<record::team>().back();
    last.Set({.pos = 4});
    lord.realm().RunTransaction(
        lord, [&] { lord.FindOrThrow<record::teamsoldier>({.teamId = last.id()}).Add({.amount = 500}); });
    ScopedRecordSource scope(lord);
    EXPECT_EQ(lord.FindOrThrow<row::dsplayerinfo>().teamFightPowerHistroy(),
              static_cast<int64_t>(Soldiers().GetLordFightPower()));
}

TEST_F(Promises, HelpRequestsEndWithTheUpgrade) {
    constexpr int64_t market = 121, embassy = 119;
    constexpr int leave = 1;
    Lord &lord = world->lord, &neighbour = world->neighbour;
    auto& building = lord.FindOrThrow<record::homebuilding>({.tmplId = market});
    world->server.realm.RunTransaction(lord, [&] {
        auto& guild = lord.Add<record::guild>({.name = "晨星", .level = 3});
        for (Lord* member : {&lord, &neighbour}) AddMember(*member, guild, AllianceRank::Member);
        lord.Add<record::homebuilding>({.tmplId = embassy, .level = 1});
        building.Set({.upgradeTime = lord.Now() + 7200});
    });
    ASSERT_EQ(SendRequest(lord, request::Country_HelpCreate{.playerId = 0, .homebuildingId = building.id()}),
              "");
    ASSERT_EQ(SendRequest(neighbour, request::Country_HelpAllMember()), "");
    ASSERT_EQ(SendRequest(lord, request::Guild_Member{.playerId = lord.playerId(), .operation = leave}), "");
    EXPECT_TRUE(neighbour.FindOne<record::guildbuildinghelpmember>());
    world->server.realm.RunTransaction(
        lord, [&] { building.Set({.upgradeTime = 0}); });  // finished early for diamonds
    EXPECT_FALSE(neighbour.FindOne<row::guildbuildinghelp>())
        << "the request for help ends with the work, so nobody speeds up the next level";
    EXPECT_FALSE(neighbour.FindOne<record::guildbuildinghelpmember>());
}
