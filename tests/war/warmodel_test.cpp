#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "config/country.h"
#include "config/season.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "record/army.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "row/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityrecovery.h"
#include "rules/war/guidewarmgr.h"
#include "script/script.h"
#include "war/warmodel.h"

namespace {

TEST_F(WarModel, ArmiesPassOwnFreeCitiesAndAttackTheirNeighbours) {
    EXPECT_EQ(Way(1, 108), (Path{106, 108}));
    EXPECT_EQ(Way(1, 110), (Path{101, 110})) << "a way may end at an enemy's city";
    EXPECT_FALSE(Way(1, 114)) << "no way leads through an enemy's city";
    EXPECT_EQ(Way(BuildPathKey(106, 110), 110), Path{110}) << "an army that is on this road already goes on";
    EXPECT_EQ(Way(BuildPathKey(1, 106), 108), (Path{106, 108}))
        << "an army on a road goes to the road's end first";

    cities[101]->Set({.attackCountry = 2});
    SendChanges();
    EXPECT_EQ(Way(1, 110), (Path{106, 108, 110})) << "armies can't pass through a besieged city";
    cities[101]->Set({.attackCountry = 0});
    for (int64_t besieged : {1, 106}) cities[besieged]->Set({.attackCountry = 2});
    SendChanges();
    EXPECT_FALSE(Way(106, 110)) << "an army leaves a besieged city only for one that it can enter";
}

TEST_F(WarModel, BarriersCloseRoadsUntilTheirOpeningWasShown) {
    EXPECT_TRUE(Campaign().IsCityCantReachByBarrier(1, 900));
    EXPECT_FALSE(Campaign().IsCityCantReachByBarrier(1, 2));
    cities[110]->Set({.countryId = 1});
    Add<record::warcity>({.cityId = 114, .countryId = 0});
    auto& opened = Add<row::warpathbreak>({.pathKey = RoadKey(110, 114), .newOpen = 1});
    SendChanges();
    EXPECT_FALSE(Way(101, 114));
    ASSERT_TRUE(Campaign().PathBreakOpeningFront());
    opened.Set({.newOpen = 0});
    SendChanges();
    Campaign().PathBreakOpeningPop();
    EXPECT_FALSE(Campaign().PathBreakOpeningFront());
    EXPECT_EQ(Way(101, 114), (Path{110, 114}));
    EXPECT_FALSE(Campaign().IsCityCantReachByBarrier(1, 900));
}

// If the player hasn't seen how a barrier opens, the opening ends with the season. Otherwise the road would
// stay closed to the player's armies in the next season.
TEST_F(WarModel, AnUnseenOpeningEndsWithItsSeason) {
    const row::warpathbreak::Fields opening{.pathKey = RoadKey(110, 114), .newOpen = 1};
    auto& unseen = Add<row::warpathbreak>(opening);
    SendChanges();
    world.Delete(unseen);
    SendChanges();
    Add<row::warpathbreak>(opening);
    SendChanges();
    EXPECT_TRUE(Campaign().PathBreakOpeningFront());
}

TEST_F(WarModel, OnAServerOnlyLordsInASeasonHaveAMap) {
    EXPECT_TRUE(War().Map());
    world.Delete(*season);
    ScopedRecordSource scope(world);
    EXPECT_FALSE(War().Map());
}

TEST_F(WarModel, LostCitiesOpenForTheirEventOnly) {
    cities[101]->Set({.countryId = 1});
    SendChanges();
    std::string refusal;
    EXPECT_FALSE(War().GetMovePath(1, 116, 1, &refusal));
    EXPECT_EQ(refusal, "非活动时间无法进入");
    Add<record::lostcity>(
        {.cityId = 116, .startTime = noon - 86410, .endTime = noon - 86390});  // yesterday's event
    Add<record::lostcity>({.cityId = 116, .startTime = noon - 10, .endTime = noon + 10});
    SendChanges();
    refusal.clear();
    EXPECT_FALSE(War().GetMovePath(1, 116, 1, &refusal)) << "the ruins are still behind barriers";
    EXPECT_EQ(refusal, "");
}

TEST_F(WarModel, AWallRecoversUntilItIsWhole) {
    cities[101]->Set({.durable = 0, .durRecoverTime = noon});
    SendChanges();
    const Recovery wall = WallRecovery(*War().City(101));
    ASSERT_GT(wall.whole, 0);
    SetTime(noon + 59);
    EXPECT_EQ(wall.Now(), 0) << "a wall recovers by full minutes";
    SetTime(wall.EndTime() - 121);
    EXPECT_LT(wall.Now(), wall.whole);
    SetTime(wall.EndTime());
    EXPECT_EQ(wall.Now(), wall.whole);
}

TEST_F(WarModel, TheDailyTruceOfRaidsHasTwoHalves) {
    const int64_t midnight = noon - 12 * 3600;
    for (auto [time, status] :
         {std::pair{0, 1}, {1, 2}, {16200, 2}, {16201, 3}, {32399, 3}, {32400, 1}, {50000, 1}}) {
        SetTime(midnight + time);
        EXPECT_EQ(War().GetRaidStatus(), status) << time;
    }
}

TEST_F(WarModel, TasksLeadToTheBestCity) {
    EXPECT_EQ(War().GetHighestLevelBigCity(), 1);
    EXPECT_EQ(War().GetNotPowerHighestLevelBigCity(), 101)
        << "the capital isn't proposed, since the way begins there";
    EXPECT_EQ(War().GetPowerHighestLevelBigCity(), 0);
    Add<record::warplyPowerCity>({.cityId = 101});
    Add<record::warPrivateBuild>({.tmplId = 10101, .level = 5});
    SendChanges();
    EXPECT_EQ(War().GetPowerHighestLevelBigCity(), 101);
    EXPECT_EQ(War().GetNotPowerHighestLevelBigCity(), 102);
    const auto farms = War().GetUpgradablePowerHighestLevelBigCity();
    EXPECT_EQ(farms.farms, (std::vector<int64_t>{10102, 10103, 10104}))
        << "the market isn't listed, since it has reached the title's limit";
    EXPECT_EQ(War().GetUpgradableGoldHighestLevelBigCity().farms, std::vector<int64_t>());
}

TEST_F(WarModel, TheProposedEnemyCanBeAttacked) {
    Add<record::hero>({.dataId = 5, .tmplId = 111, .level = 9});
    Add<record::team>({.dataId = 1, .heroId = 5});
    Add<record::wararmy>({.teamId = 1, .armyPlayerId = 7, .cityId = 101});
    SendChanges();
    const int64_t nearest = War().GetNearestEnemySmallCity();
    ASSERT_EQ(nearest, 110);
    cities[nearest]->Set({.safeEndTime = noon + 60});
    SendChanges();
    const int64_t open = War().GetNearestEnemySmallCity();
    EXPECT_NE(open, nearest);
    ASSERT_NE(open, 0);
    for (auto& [id, city] : cities) city->Set({.safeEndTime = noon + 60});
    SendChanges();
    EXPECT_EQ(War().GetNearestEnemySmallCity(), nearest)
        << "the nearest city is chosen if all of them are protected";
}

TEST_F(WarModel, ALargeCityIsProposedWhenAllVillagesAreTaken) {
    constexpr int64_t village = 110, large = 102;
    Add<record::wararmy>({.teamId = 1, .armyPlayerId = 7, .cityId = 1});
    for (auto& [id, city] : cities) city->Set({.countryId = id == village || id == large ? 2 : 1});
    SendChanges();
    EXPECT_EQ(War().NearestEnemyCity(), village);
    EXPECT_EQ(War().NearestEnemyCity(true), large)
        << "a player who wants another fief is led to a large city";
    cities[village]->Set({.countryId = 1});
    SendChanges();
    EXPECT_EQ(War().NearestEnemyCity(), large);
    SetTime(noon - 6 * 3600);
    EXPECT_EQ(War().NearestEnemyCity(), 0) << "large cities have a truce at night";
}

TEST_F(WarModel, OptionsOfACityAreRefusedByTheWarsRules) {
    const auto tried = [&](const CityOption& option, int64_t city) {
        Campaign().triggerWarCityOpt(option, city);
        return TakeMessages();
    };
    using Told = std::vector<std::string>;
    EXPECT_EQ(tried(CITY_OPT_TYPE::MOVEARMY, 110), Told{"view war.uiwardispatchteam"});
    cities[110]->Set({.safeEndTime = noon + 60});
    SendChanges();
    EXPECT_EQ(tried(CITY_OPT_TYPE::MOVEARMY, 110), Told{"-免战中，无法进入"});
    EXPECT_EQ(tried(CITY_OPT_TYPE::MOVEARMY, 2), Told{"-需要开启赛季第二阶段才可进攻"});
    season->Set({.warStatus = 2});
    SendChanges();
    EXPECT_EQ(tried(CITY_OPT_TYPE::MOVEARMY, 2), Told{"-需要消灭该国家其他大城市才可进攻"});
    cities[103]->Set({.countryId = 1});
    SendChanges();
    EXPECT_EQ(tried(CITY_OPT_TYPE::MOVEARMY, 2), Told{"view war.uiwardispatchteam"});
    EXPECT_EQ(tried(CITY_OPT_TYPE::MOVECITY, 101), Told{"-该城市没有我方部队，不能转移"});
    EXPECT_EQ(tried(CITY_OPT_TYPE::VISITCITY, 101), Told{"view war.uiwarcitydetail"});
    EXPECT_EQ(tried(CITY_OPT_TYPE::VISITCITY, 110), Told{"view war.uiwarothercitydetail"});
}

TEST_F(WarModel, CountryLevelsAreAnnouncedOneByOne) {
    auto own = world.All<record::warcountry>({.countryId = 1});
    EXPECT_TRUE(Campaign().PopWarCountryUpgrade().IsNil()) << "the level at the login isn't announced";
    for (int level : {3, 4}) {
        own.front()->Set({.level = level});
        SendChanges();
    }
    EXPECT_TRUE(Campaign().PopWarCountryUpgrade());
    EXPECT_TRUE(Campaign().PopWarCountryUpgrade());
    EXPECT_TRUE(Campaign().PopWarCountryUpgrade().IsNil());
    own.front()->Set({.level = 5});
    SendChanges();
    info->Set({.warCampaignId = 0});
    SendChanges();
    EXPECT_TRUE(Campaign().PopWarCountryUpgrade().IsNil())
        << "a level from a season that is over isn't announced";
    world.DeleteAll<record::warcountry>({.countryId = 1});
    Add<record::warcountry>({.countryId = 1, .level = 3});
    SendChanges();
    EXPECT_TRUE(Campaign().PopWarCountryUpgrade().IsNil())
        << "the level of the next season's country isn't announced";
}

TEST_F(WarModel, AnotherPlayersAttacksOnBarriersArentAnnounced) {
    const auto attack = [this](int64_t team) -> record::warpathbreakarmy& {
        auto& row = Add<record::warpathbreakarmy>({.teamId = team, .pathKey = RoadKey(110, 114)});
        SendChanges();
        return row;
    };
    attack(2);
    GetManager<PlayerDataMgr>()._createSwap();
    GetManager<PlayerDataMgr>()._doSwap();
    Reset();
    Add<record::wartime>({.warTmplId = 1});
    auto& own = attack(3);
    engine::TheEngine().Step(0.1);
    EXPECT_EQ(TakeMessages(), std::vector<std::string>());
    world.Delete(own);
    SendChanges();
    engine::TheEngine().Step(0.1);
    EXPECT_EQ(TakeMessages().size(), 1u);
}

TEST_F(WarModel, TheRecordsOfAnEndedSeasonAreDropped) {
    *Campaign().hasSeenTasks = true;
    *Campaign().lastWatched = 101;
    info->Set({.warCampaignId = 0});
    SendChanges();
    EXPECT_FALSE(*Campaign().hasSeenTasks) << "the tasks of the next season are unseen";
    EXPECT_EQ(*Campaign().lastWatched, 0) << "no siege of the next season was watched";
    EXPECT_FALSE(OneRecord<record::wartime>());
    EXPECT_FALSE(OneRecord<record::warcity>());
    EXPECT_FALSE(GetManager<PlayerDataMgr>().IsDataCache(3));
}

TEST_F(WarModel, TheSeasonsTablesCanBeQueried) {
    EXPECT_EQ(War().GetCountryRank(3), 1);
    EXPECT_EQ(War().GetCountryRank(1), 3);
    EXPECT_EQ(War().GetWarTitleTmpl(99).id(), 1);
    EXPECT_EQ(War().GetWarDevoteRankTmpl(2, 4).rank(), 10);
    EXPECT_FALSE(War().GetWarDevoteRankTmpl(2, 101));
    EXPECT_EQ(War().GetLostCityReward(5).back().rank(), 0);
    EXPECT_EQ(War().GetCountryWorkTmpl(4).cityLv(), 4);
    EXPECT_GT(War().GetCityNpcLv(101), 0);
    EXPECT_EQ(War().GetCityNpcLv(3002), 2) << "a city of the tutorial has a garrison level of its own";
    EXPECT_EQ(War().GetHomePlaceName(0), "黑暗军团");
}

// The lessons' cities 3001 to 3005 stand on cities of the player's country.
TEST_F(WarModel, TheTutorialHasCitiesOfItsOwn) {
    player->Set({.warGuide = 0});
    info->Set({.warCount = 0});
    for (int64_t id = 3001; id <= 3005; ++id)
        cities[id] = &Add<record::warcity>({.cityId = id, .countryId = 0});
    SendChanges();
    Reset();
    GuideWarMgr& lessons = WarTutorial();
    ASSERT_TRUE(lessons.isGuide);
    EXPECT_EQ(lessons.getOriginalCity(3005), 101);
    EXPECT_EQ(lessons.getGuideCity(101), 3005);
    EXPECT_EQ(lessons.getGuideCity(110), 0);
    EXPECT_TRUE(War().GetWarMapTmpl(3005) == War().GetWarMapTmpl(101));
    EXPECT_EQ(War().GetCityNpcAmount(3002), 2) << "a city of the tutorial has guards of its own";
    cities[3003]->Set({.durRecoverTime = noon, .isRecover = 1});
    SendChanges();
    SetTime(noon + 86400);
    EXPECT_EQ(GarrisonRecovery(*War().City(3002)).Now(), 2);
    EXPECT_EQ(GarrisonRecovery(*War().City(3003)).Now(), 1) << "fallen guards of the tutorial don't recover";
    SetTime(noon);
    EXPECT_EQ(lessons.checkBigCityState(), 1);
    for (int64_t id = 3001; id <= 3004; ++id) cities[id]->Set({.countryId = 1});
    SendChanges();
    EXPECT_EQ(lessons.checkBigCityState(), 2);
    cities[3005]->Set({.attackCountry = 1});
    Add<record::warguidearmy>({.teamId = 1, .armyPlayerId = 7});
    SendChanges();
    EXPECT_EQ(lessons.checkBigCityState(), 3);
    player->Set({.warGuide = 1});
    SendChanges();
    EXPECT_FALSE(lessons.isGuide);
    EXPECT_EQ(lessons.checkBigCityState(), 0);
}

// The tutorial's constants refer to rows of tables that another server may have replaced.
TEST_F(WarModel, TheTutorialEndsIfItsCitiesOrTasksAreMissing) {
    player->Set({.warGuide = 0});
    info->Set({.warCount = 0});
    SendChanges();
    const std::pair<const char*, const char*> others[] = {
        {"War_Guide_city_mapping", "{{104, 105, 106, 107, 4001, 1}}"},
        {"War_Guide_city_mapping", "{}"},
        {"War_Guide_city_list", "{3001, 3002}"},
        {"War_Guide_citys", "{[3001] = {}, [3002] = {guideTasks = {9000001}}}"},
        {"War_Guide_Mapping_FirstBoxCityId", "{3009}"}};
    for (const auto& [constant, value] : others) {
        LogicGlobalDef.Forget();
        Reset();
        EXPECT_TRUE(WarTutorial().isGuide);
        script::Table constants = LogicGlobalDef.All();
        constants.Set(constant, script::ReadLiteral(value));
        Reset();
        EXPECT_FALSE(WarTutorial().isGuide) << constant;
    }
    LogicGlobalDef.Forget();
}

}  // namespace
