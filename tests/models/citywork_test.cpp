// Tests what the city's screens show about buildings: possible actions, and their effects.
#include "record/activity.h"
#include "record/alliance.h"
#include "row/city.h"
#include "row/player.h"
#include "rules/city/citywork.h"
#include "rules/city/buildingtexts.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "support/playerworld.h"

namespace {

struct CityBuildings : PlayerWorld {
    static constexpr int hall = 101, tavern = 102, barracks = 106, storage = 108, church = 110, school = 111,
                         embassy = 119, market = 121, wall = 126, smithy = 129, farm = 301;
    void SetUp() override {
        PlayerWorld::SetUp();
        Add<record::player>({.level = 12, .worker = 2, .coin = 100});
        Add<row::calcore>({.currencyType = 2, .refreshTime = noon});
        SendChanges();
    }
    // Sets a building's level. If `left` isn't 0, the building is being upgraded for that many more seconds.
    void Build(int64_t id, int64_t level, int64_t left = 0) {
        auto* row = world.FindOne<record::homebuilding>({.tmplId = id});
        if (!row) row = &Add<record::homebuilding>({.tmplId = id});
        row->Set({.level = level, .upgradeTime = left ? noon + left : 0});
        SendChanges();
    }
    std::string Lines(int64_t building) {
        std::string text;
        BuildingState state = BuildingStateOf(building);
        for (int i = 1; i <= 6; ++i)
            if (std::string line = BuildingInfoLine(state, i); !line.empty())
                text += (text.empty() ? "" : "|") + line;
        for (const char* markup : {"<font color='#6cbf74'>", "</font>"})
            for (size_t at; (at = text.find(markup)) != std::string::npos;)
                text.erase(at, std::strlen(markup));
        return text;
    }
};

}  // namespace

TEST_F(CityBuildings, FinishingIsFreeInTheLastFiveMinutes) {
    using enum BuildingBubble;
    struct {
        int64_t left, gold;
        BuildingBubble bubble;
    } cases[] = {{3900, 40, UpgradeGold},
                 {301, 1, UpgradeGold},
                 {300, 0, UpgradeFree},
                 {2, 0, UpgradeFree},
                 {1, 0, None}};
    for (const auto& [left, gold, bubble] : cases) {
        Build(tavern, 3, left);
        EXPECT_EQ(GoldToFinish(noon + left), gold) << left;
        EXPECT_EQ(BubbleOf(BuildingStateOf(tavern)), bubble) << left;
    }
}

TEST_F(CityBuildings, AMonthlyCardRaisesNoPrice) {
    world.FindOrThrow<record::player>().Set({.trainer = 1});
    SendChanges();
    const auto prices = [] {
        return std::pair{ReadCosts(City().GetBuyWorkerTmpl()).at(0).value,
                         ReadCosts(City().GetBuyTrainerTmpl()).at(0).value};
    };
    const auto without = prices();
    constexpr int64_t card = 102;
    Add<record::paydailyreward>({.tmplId = card, .endTime = noon + secondsPerDay});
    SendChanges();
    ASSERT_TRUE(Activities().HaveMonthlyCard());
    EXPECT_EQ(prices(), without);
}

TEST_F(CityBuildings, HelpIsRequestedOncePerUpgrade) {
    Build(tavern, 3, 3900);
    Add<row::dsplayerinfo>({.infoPlayerId = 7, .countryId = 2});
    SendChanges();
    EXPECT_EQ(BubbleOf(BuildingStateOf(tavern)), BuildingBubble::UpgradeGold);  // no help without an embassy
    Build(embassy, 1);
    EXPECT_EQ(BubbleOf(BuildingStateOf(tavern)), BuildingBubble::UpgradeHelp);
    Add<record::countryBuildingHelp>({.helpPlayerId = 7, .helpBuilding = tavern});
    SendChanges();
    EXPECT_EQ(BubbleOf(BuildingStateOf(tavern)), BuildingBubble::UpgradeGold);
}

TEST_F(CityBuildings, ProducersOfferTheirYield) {
    Build(market, 0);
    SetTime(noon + 3600);
    EXPECT_FALSE(HasProduction(BuildingStateOf(market)));  // not built yet
    Build(market, 2);
    EXPECT_EQ(BubbleOf(BuildingStateOf(market)), BuildingBubble::CollectCurrency);
    SetTime(noon + 60);
    EXPECT_EQ(BubbleOf(BuildingStateOf(market)), BuildingBubble::None);
    Build(storage, 1);
    EXPECT_FALSE(IsStorageFull(2));
    world.FindOrThrow<record::player>().Set({.coin = Config("home/storage").Sub(1).Int("coin")});
    SendChanges();
    EXPECT_TRUE(IsStorageFull(2));
    EXPECT_FALSE(IsStorageFull(1));  // gold has no limit
}

TEST_F(CityBuildings, TheFirstUnmetConditionIsShown) {
    Build(hall, 3);
    EXPECT_EQ(UnmetCondition(BuildingStateOf(church)), "");
    Build(church, 3);
    EXPECT_EQ(UnmetCondition(BuildingStateOf(church)), "将主城大厅升至4级");
    EXPECT_EQ(BuildingNeededFirst(BuildingStateOf(church)), hall);
    Build(hall, 8);
    EXPECT_EQ(UnmetCondition(BuildingStateOf(hall)), "需要领主达到16级");
}

TEST_F(CityBuildings, HigherWarLevelsHalveThePrice) {
    Build(tavern, 3);
    EXPECT_EQ(LastHalfPriceLevel(BuildingStateOf(tavern), 2), 0);
    world.FindOrThrow<record::player>().Set({.warMaxLevel = 5});
    SendChanges();
    EXPECT_EQ(LastHalfPriceLevel(BuildingStateOf(tavern), 2), 9);
    EXPECT_EQ(LastHalfPriceLevel(BuildingStateOf(tavern), 1), 0);
    EXPECT_EQ(LastHalfPriceLevel(BuildingStateOf(tavern), 0), 0);  // war level 0 means that there is no war
}

TEST_F(CityBuildings, BuildingsAreSortedByDepth) {
    Build(hall, 6);
    std::vector<CityMapObject> things = ListCityMapObjects();
    EXPECT_TRUE(std::is_sorted(things.begin(), things.end(),
                               [](const auto& a, const auto& b) { return a.pos.y > b.pos.y; }));
    auto icon = [&](int64_t id) {
        auto found = std::find_if(things.begin(), things.end(),
                                  [&](const CityMapObject& thing) { return thing.id == id; });
        return found == things.end() ? "hidden" : found->icon;
    };
    EXPECT_EQ(icon(hall), "citybldg/hall.png");
    EXPECT_EQ(icon(church), "citybldg/construct.png");
    EXPECT_EQ(std::count_if(things.begin(), things.end(),
                            [](const auto& thing) { return thing.kind == CityMapObject::Ornament; }),
              2);
    Build(church, 0, 60);
    things = ListCityMapObjects();
    EXPECT_EQ(icon(church), "citybldg/church.png");
    Build(hall, 1);
    things = ListCityMapObjects();
    EXPECT_EQ(icon(smithy), "hidden");
    Build(hall, 0);  // exists from the start, whatever its record says
    things = ListCityMapObjects();
    EXPECT_EQ(icon(farm), "citybldg/construct.png");
}

TEST_F(CityBuildings, BuildingsListTheBenefitsOfTheNextLevel) {
    Build(hall, 2);
    Build(wall, 4);
    Build(embassy, 10);
    Build(smithy, 3);
    Build(school, 1);
    Build(barracks, 1);
    // The test's own values, so that the game's can change.
    using script::Table;
    Config("home/church").Set(1, Table::New({{"protect", 330}}));
    for (int level : {1, 2}) {
        Config("home/soldierschooltp1").Set(level, Table::New({{"hp", 10 * level}, {"defence", 2}}));
        Table stores = Config("home/storage").Sub(level);
        for (const char* kind : {"coin", "wood", "stone"}) stores.Set(kind, 20000 * level);
        stores.Set("iron", 10000 * level), stores.Set("crystal", 5000 * level);
    }
    struct {
        int64_t id;
        const char* lines;
    } cases[] = {
        {wall, "守城加成：守城部队伤害+8% → 守城部队伤害+10%|护城时间：1时10分 → 1时20分"},
        {embassy, "可得到的帮助次数：12|借款上限%：50"},
        {church, "救回士兵（千分之）：330"},
        {storage,
         "金币上限：20.0K → 40.0K|粮食上限：20.0K → 40.0K|石料上限：20.0K → 40.0K|铁锭上限：10.0K → "
         "20.0K|水晶上限：5000 → 10.0K"},
        {school, "步兵生命：+10 → +30|步兵防御：+2 → +4"},
        {smithy, "开放锻造时段2|第1种装备锻造耗时-10%"},
    };
    for (const auto& [id, lines] : cases) EXPECT_EQ(Lines(id), lines) << id;
    for (const char* line : {"可占领的矿场：2 → 3", "新建筑：英雄学堂, 教堂"})
        EXPECT_NE(Lines(hall).find(line), std::string::npos) << Lines(hall);
    Build(hall, 1);
    EXPECT_TRUE(Lines(hall).starts_with("新建筑：")) << "new buildings must come first: " << Lines(hall);
    EXPECT_TRUE(Lines(hall).ends_with("|可招募英雄等级：1 → 2|可占领的矿场：2 → 2"))
        << "values that don't rise yet must come last: " << Lines(hall);
}
