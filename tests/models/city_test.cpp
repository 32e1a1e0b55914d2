#include "config/city.h"
#include "config/shops.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/city/citymgr.h"

#include "app/models/checktavern.h"
#include "app/views/city/cityviews.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/economy/tavernmgr.h"
#include "rules/economy/vendormgr.h"
#include "support/playerworld.h"

namespace {

using Lines = std::vector<std::string>;
struct CityTest : PlayerWorld {
    static constexpr int hall = 101, church = 110, smithy = 129, market = 121, market2 = 301;
    void Build(int64_t id, int64_t level) {
        if (auto* row = world.FindOne<record::homebuilding>({.tmplId = id}))
            row->Set({.level = level});
        else
            Add<record::homebuilding>({.tmplId = id, .level = level});
    }
};

}  // namespace

TEST_F(CityTest, BuildingsWithoutARecordHaveTheirStartLevel) {
    Build(church, 4);
    Build(hall, 0);
    SendChanges();
    EXPECT_EQ(City().GetBuildingLevel(church), 4);
    EXPECT_EQ(City().GetBuildingLevel(hall), 0);
    EXPECT_EQ(City().GetBuildingLevel(market), 1);  // exists from the start
    EXPECT_EQ(City().GetBuildingLevel(smithy), 0);
    EXPECT_THROW(City().GetBuildingLevel(999), script::Error);
    EXPECT_EQ(City().GetBuildingTmplOne(script::Table::New({{"func", 10}})).id(), church);
    EXPECT_EQ(City().GetChurchProtect(), Config<config::church>().Sub(4).protect());
    EXPECT_EQ(City().GetWallDesc(), "无效果");
}

TEST_F(CityTest, FinishedBuildingsAreAnnounced) {
    City();
    Add<record::player>({.level = 1});
    Build(church, 3);
    SendChanges();
    Reset();
    Build(church, 4);
    Build(smithy, 1);
    SendChanges();
    engine::TheEngine().Step(0.1);
    EXPECT_EQ(TakeMessages(), (Lines{"+建造完成：教堂Lv.4", "+建造完成：铁匠铺Lv.1"}));
    Build(church, 2);
    SendChanges();
    EXPECT_EQ(TakeMessages(), Lines());
}

TEST_F(CityTest, ThePriceOfFinishingNowDependsOnTheTimeLeft) {
    for (auto [seconds, gold] : {std::pair{0, 0}, {60, 1}, {300, 5}, {3600, 40}, {7200, 71}, {86400, 418}})
        EXPECT_EQ(City().GetFastBuildCostGold(seconds), gold);
}

TEST_F(CityTest, TheDotShowsThatABuildingCanBeUpgraded) {
    auto& player = Add<record::player>({.coin = 0});
    SendChanges();
    EXPECT_FALSE(City().HaveBuildingCanBuild());
    player.Set({.coin = 1000000, .wood = 1000000, .stone = 1000000, .iron = 1000000});
    SendChanges();
    EXPECT_TRUE(City().HaveBuildingCanBuild());
    EXPECT_FALSE(City().HaveBuildingCanBuild(1 << 10));
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) Build(entry.key.Int(), 10);
    SendChanges();
    EXPECT_FALSE(City().HaveBuildingCanBuild());  // all buildings have their highest level
}

TEST_F(CityTest, ProducersOfACurrencyShareTheirStorage) {
    int64_t storage = City().GetOreTmpl(121).Sub(1).storage(),
            amount = City().GetOreTmpl(121).Sub(1).buildAmt();
    Add<record::homebuilding>({.tmplId = market, .level = 1, .refreshTime = noon - 720});
    SendChanges();
    EXPECT_EQ(City().PreCalcOreAmount(2), 2 * amount);
    world.FindOrThrow<record::homebuilding>().Set({.refreshTime = noon - 40 * 86400});
    Add<record::homebuilding>({.tmplId = market2, .level = 1, .refreshTime = noon + 100});
    SendChanges();
    EXPECT_EQ(City().PreCalcOreAmount(2), 2 * storage);
}

TEST_F(CityTest, AnOpenOptionPanelIsClosedByTheNext) {
    std::string log;
    CityViews().SetCitySceneOptBuilding(1, [&] { log += "a"; });
    CityViews().SetCitySceneOptBuilding(1, [&] { log += "b"; });
    CityViews().SetCitySceneOptBuilding(2, [&] { log += "c"; });
    CityViews().SetCitySceneOptBuilding({}, nullptr);
    CityViews().SetCitySceneOptBuilding({}, nullptr);
    EXPECT_EQ(log, "bc");
    CityViews().OpenFuncView(CityMgr::BuildingFunc_Embassy);
    Add<record::guildmember>({.memPlayerId = 7});
    SendChanges();
    CityViews().OpenFuncView(CityMgr::BuildingFunc_Embassy);
    CityViews().OpenFuncView(CityMgr::BuildingFunc_Wall);
    EXPECT_EQ(TakeMessages(), (Lines{"scene alliance.uialliancelist", "scene alliance.uialliancemain"}));
}

TEST_F(CityTest, ShopsRenewTheirGoodsAtFixedHours) {
    int64_t day = noon - 12 * 3600;
    struct Case {
        int shop;
        int64_t now, next, last;  // seconds of the day
    };
    for (const Case& c : std::initializer_list<Case>{{2, 47100, 21 * 3600, 12 * 3600},
                                                     {1, 4 * 3600, 5 * 3600, 5 * 3600 - 86400},
                                                     {1, 5 * 3600, 5 * 3600, 5 * 3600},
                                                     {2, 86399, 86400, 21 * 3600}}) {
        SetTime(day + c.now);
        EXPECT_EQ(Shops().GetShopTypeNextRefreshTime(c.shop), day + c.next);
        EXPECT_EQ(Shops().GetShopTypeCurRefreshTime(c.shop), day + c.last);
    }
    EXPECT_GE(Shops().GetShowDropAry(15, 0).size(), 24u);
    for (const script::Table& row : Shops().GetShowDropAry(30, 5)) EXPECT_EQ(row.Int("sort"), 5);
}

TEST_F(CityTest, TheSmithysLevelOpensRowsAndBonusHours) {
    Build(smithy, 4);
    SendChanges();
    EXPECT_EQ(Vendor().getVendorList(1).size(), 2u);
    EXPECT_TRUE(Forge().CheckAvailable(2));
    EXPECT_FALSE(Forge().CheckAvailable(3));

    // The bonus hours of group 2 on a Wednesday are 12:00 to 14:00 and 20:00 to 22:00.
    SetTime(noon + 5400);
    auto running = Forge().getCurrentUp();
    EXPECT_TRUE(running.active);
    EXPECT_EQ(running.endTime, noon + 7200);
    SetTime(noon + 7200);
    EXPECT_FALSE(Forge().getCurrentUp().active);
    auto coming = Forge().getNextUp(2);
    ASSERT_EQ(coming.size(), 2u);
    EXPECT_EQ(coming[0].startTime, noon + 8 * 3600);
    EXPECT_EQ(coming[1].startTime, noon + 86400);
    EXPECT_EQ(Forge().getSmithUpgradeEffect(4).group, 2);
    auto effect = Forge().getSmithUpgradeEffect(5);
    EXPECT_EQ(effect.group, 0) << "level 5 opens no new bonus hours";
    EXPECT_EQ(effect.index, 3);
    EXPECT_EQ(effect.reduction, 5);
    Build(smithy, 5);
    SendChanges();
    EXPECT_EQ(Forge().getNextUp(1)[0].startTime, noon + 8 * 3600)
        << "level 5 keeps the bonus hours of level 4";
}

TEST_F(CityTest, TheTavernExplainsItsRefusals) {
    Add<record::player>({.gold = 100, .crystal = 2000});
    Add<record::tavern>({.refreshTime = noon, .amount = 0, .goldFreeTime = noon + 60});
    for (int i = 0; i < 99; ++i) Add<record::hero>({.tmplId = 111, .level = 1});
    SendChanges();
    EXPECT_TRUE(CheckTavern(TavernMgr::NormalDraw, 1));
    EXPECT_FALSE(CheckTavern(TavernMgr::NormalDraw, 10));
    EXPECT_FALSE(CheckTavern(TavernMgr::CrystalDraw, 1));
    EXPECT_FALSE(CheckTavern(TavernMgr::PremiumDraw, 1));
    EXPECT_EQ(TakeMessages(),
              (Lines{"-你无法获得那么那么多的英雄了", "-剩余次数不足", "view base.view.uialertlackofmoney"}));
    SetTime(noon + 86400);  // a new day, on which a draw is free
    EXPECT_TRUE(CheckTavern(TavernMgr::CrystalDraw, 1));
    EXPECT_TRUE(CheckTavern(TavernMgr::PremiumDraw, 1));
}
