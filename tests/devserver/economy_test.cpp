#include "app/models/autoadd.h"
#include "config/city.h"
#include "config/shops.h"
#include "message/city.h"
#include "message/heroes.h"
#include "message/shops.h"
#include "message/smithy.h"
#include "message/soldiers.h"
#include "message/teams.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/guide.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/config.h"
#include "tests/devserver/clientservertest.h"
#include "tests/support/visitorsheroes.h"

namespace {
struct EconomyOnline : ClientServerTest {};
}  // namespace

TEST_F(EconomyOnline, BuildingsAreUpgradedForTheirPrice) {
    constexpr int cave = 125;
    int64_t coin = Balance(2);
    CostList price = ReadCosts(City().GetBuildingTmpl(cave).upgrade().Sub(0).cost());
    const auto upgrade = [&](bool finishNow, int64_t level) {
        return SendRequest(
            request::Home_BuildingUpgrade{.tmplId = cave, .finishNow = finishNow, .levelAndPlace = level});
    };
    EXPECT_EQ(upgrade(false, 1), "");
    EXPECT_EQ(Balance(2), coin - static_cast<int64_t>(price[0].value));
    EXPECT_EQ(City().GetWorkingAmount(), 1);
    EXPECT_EQ(City().GetBuildingLevel(cave), 0);
    EXPECT_EQ(upgrade(true, 1), "");
    EXPECT_EQ(City().GetBuildingLevel(cave), 1);
    EXPECT_EQ(City().GetWorkingAmount(), 0);
    constexpr int64_t goal = 1102;  // a first-day goal: raise two buildings
    EXPECT_EQ(OneRecord<record::task>({.tmplId = goal})->value(), 1)
        << "an upgrade counts for the goal when it begins";

    EXPECT_EQ(upgrade(false, 9), "等级已经改变");
    Set({.coin = 0});
    EXPECT_EQ(upgrade(false, 2), "资源不足");
    server.realm.timeOffset += 36000;
    EXPECT_EQ(SendRequest(request::Home_CollectAll{}), "");
    EXPECT_GT(Balance(2), 0);
}

TEST_F(EconomyOnline, HeroesGainStarsSkillsAndLevels) {
    auto hero = GetRecord<record::hero>(selene);  // a ranger of quality 3 with two more copies
    int64_t crystal = Balance(6);
    const request::Hero_UpgradeStar raiseStar{.heroId = selene, .usedHeroIds = {secondSelene, thirdSelene}};
    EXPECT_EQ(SendRequest(raiseStar), "英雄等级不足");
    world().FindOrThrow<record::hero>({.dataId = selene}).Set({.level = 30, .star = 2});
    EXPECT_EQ(SendRequest(request::Hero_UpgradeStar{.heroId = selene, .usedHeroIds = {cassan}}), "英雄正忙");
    EXPECT_EQ(SendRequest(raiseStar), "");
    EXPECT_EQ(hero->star(), 3);  // the change reaches the record that screens hold
    EXPECT_FALSE(GetRecord<record::hero>(secondSelene));
    EXPECT_LT(Balance(6), crystal);

    int64_t books = Stack(63301);
    EXPECT_EQ(SendRequest(request::Hero_LearnSkill{.heroId = selene, .pos = 1, .skillTmplId = 63301}), "");
    EXPECT_EQ(Stack(63301), books - 1);
    EXPECT_EQ(SendRequest(request::Hero_LearnSkill{.heroId = selene, .pos = 1, .skillTmplId = 63301}), "");
    EXPECT_EQ(OneRecord<record::heroskill>({.heroId = selene})->level(), 2);
    EXPECT_EQ(SendRequest(request::Hero_LearnSkill{.heroId = selene, .pos = 1, .skillTmplId = 0}), "");
    EXPECT_FALSE(OneRecord<record::heroskill>({.heroId = selene}));
    EXPECT_EQ(Stack(63301), books);

    EXPECT_EQ(SendRequest(request::Hero_UseExpItem{.heroId = lia, .item = 196, .amount = 2}), "");
    EXPECT_GT(GetRecord<record::hero>(lia)->level(), 5);
    size_t heroes = AllRecords<record::hero>().size();
    EXPECT_EQ(SendRequest(request::Hero_SoulCombine{.tmplId = 411}), "");
    EXPECT_EQ(SendRequest(request::Hero_SoulCombine{.tmplId = 411}), "魂石不足");
    EXPECT_EQ(AllRecords<record::hero>().size(), heroes + 1);
}

TEST_F(EconomyOnline, SoldiersAreTrainedAndPlaced) {
    constexpr int footman = 1101, knight = 1104;
    world().DeleteAll<record::homesoldier>();  // with older soldiers, the game would ask a question first
    world().DeleteAll<record::teamsoldier>({.teamId = 2, .pos = 1});  // makes room for the new soldiers
    Set({.coin = 1000000});
    const int64_t level = Soldiers().GetSoldierDataByTmplId(footman)->level();
    EXPECT_EQ(SendRequest(request::Soldier_LevelUpgrade{.tmplId = footman}), "");
    EXPECT_EQ(Soldiers().GetSoldierDataByTmplId(footman)->level(), level + 1);
    EXPECT_TRUE(Soldiers().CanSoldierUnlock(knight));
    EXPECT_EQ(SendRequest(request::Soldier_Buy{.tmplId = knight}), "");
    EXPECT_FALSE(Soldiers().CanSoldierUnlock(knight));
    EXPECT_EQ(SendRequest(request::Soldier_Build{.tmplId = knight, .amount = 50, .unused = 0}), "");
    EXPECT_EQ(
        SendRequest(request::Soldier_Accele{.trainsoldierId = OneRecord<record::trainsoldier>()->dataId()}),
        "");
    EXPECT_EQ(OneRecord<record::homesoldier>({.tmplId = knight})->amount(), 50);

    double power = Soldiers().GetTeamFightPower(2);
    bool answered = false;
    DoTeamAutoAdd({GetRecord<record::team>(2)}, [&] { answered = true; });
    EXPECT_TRUE(RunUntil([&] { return answered; }));
    EXPECT_GT(Soldiers().GetTeamFightPower(2), power);
    // Recruits of the new level replace the fallen soldiers.
    auto& fallen = world().FindOrThrow<record::teamsoldier>({.teamId = 1, .tmplId = footman});
    ASSERT_EQ(fallen.level(), level);
    server.realm.RunTransaction(*server.FirstLord(), [&] { fallen.Set({.amount = 0}); });
    EXPECT_EQ(fallen.level(), level + 1);
    // The fallen soldiers are replaced by many of a lower level rather than by a single one of the new level.
    server.realm.RunTransaction(*server.FirstLord(), [&] {
        world().DeleteAll<record::homesoldier>({.tmplId = footman});
        for (const auto& [rank, amount] : {std::pair{level + 1, 1}, {level, 300}})
            world().Add<record::homesoldier>({.tmplId = footman, .level = rank, .amount = amount});
    });
    EXPECT_EQ(fallen.level(), level);

    EXPECT_EQ(SendRequest(request::Team_RemoteSoldier{.teamId = 1, .tmplId = footman}), "");
    EXPECT_FALSE(OneRecord<record::teamsoldier>({.teamId = 1, .tmplId = footman}));
}

// Each level of the muster camp adds its own badges to the shops at once.
TEST_F(EconomyOnline, AHigherMusterCampHasNewGoods) {
    constexpr int64_t camp = 103, shop = 3, exchange = 4;
    auto& building = world().FindOrThrow<record::homebuilding>({.tmplId = camp});
    const auto newest = [&](const char* tag) {
        int64_t highest = 0;
        for (const dev::Row* goods : world().All(tag))
            highest = std::max(highest, Config<config::shopitem>(goods->Int("tmplId")).buildinglv());
        return highest;
    };
    building.Set({.level = 1});
    dev::Lord& lord = *server.FirstLord();
    EXPECT_EQ(dev::Server::SendRequest(lord, request::BarrackShop_Request{.shop = shop}), "");
    EXPECT_EQ(dev::Server::SendRequest(lord, request::Shop_Request{.shop = exchange}), "");
    for (int64_t level = 1; level <= 10; ++level) {
        server.realm.RunTransaction(lord, [&] { building.Set({.level = level}); });
        EXPECT_EQ(newest("barrackItem"), level);
        EXPECT_EQ(newest("shopitem"), level);
        EXPECT_EQ(world().All<record::barrackItem>().size(), 8u);
    }
}

TEST_F(EconomyOnline, ShopsSellAndBoxesOpen) {
    EXPECT_EQ(SendRequest(request::Shop_Request{.shop = 4}), "");
    auto goods = OneRecord<record::shopitem>({.tmplId = 401});
    ASSERT_TRUE(goods);
    Set({.soldierium = 120 + 140});  // the price of the first two badges; each costs more than the one before
    EXPECT_EQ(SendRequest(request::Shop_Buy{.goodsId = goods->dataId(), .amount = 2}), "");
    EXPECT_EQ(Balance(10), 0);
    EXPECT_EQ(Stack(3103), 2);
    EXPECT_EQ(goods->amount(), 2);
    EXPECT_EQ(SendRequest(request::Shop_Buy{.goodsId = goods->dataId(), .amount = 1}), "资源不足");

    const int64_t box = OneRecord<record::item>({.tmplId = 167})->dataId();
    EXPECT_EQ(SendRequest(request::Item_UseItem{.itemId = box, .amount = 1, .choice = 2}), "");
    EXPECT_EQ(OneRecord<record::tempdrop>()->dropparam(), 1002);
    EXPECT_EQ(Stack(1002), 15);

    int64_t points = Balance(8), gold = Balance(1);
    EXPECT_EQ(SendRequest(request::ActPint_Buy{.currency = 8}), "");
    EXPECT_EQ(Balance(8), points + 80);
    EXPECT_EQ(Balance(1), gold - 60);
    EXPECT_EQ(SendRequest(request::ActPint_Buy{.currency = 8}), "需要月卡");

    EXPECT_EQ(SendRequest(request::Equip_Equip{.equipId = 3, .heroId = cassan}),
              "");  // replaces the hero's first sword
    EXPECT_EQ(GetRecord<record::equip>(1)->heroId(), 0);
    size_t heroes = AllRecords<record::hero>().size();
    EXPECT_EQ(SendRequest(request::Home_Tavern{.style = 3, .amount = 10}), "");
    EXPECT_GT(AllRecords<record::hero>().size(), heroes);  // some of the ten prizes are souls
}
