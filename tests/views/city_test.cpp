// Tests the home city as players use it, on the development server.
#include <filesystem>
#include <fstream>
#include <thread>

#include "app/controls/colorutil.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/views/city/cityactions.h"
#include "app/views/city/citymap.h"
#include "app/views/city/cityviews.h"
#include "app/views/city/uicity.h"
#include "base/files.h"
#include "changedlayouts.h"
#include "engine/text.h"
#include "native/tags/tasks.h"
#include "record/alliance.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/world.h"
#include "row/city.h"
#include "rules/city/citythings.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencymanager.h"
#include "support/answers.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {

struct HomeCity : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        EnterCity();
        Step(2);  // the camera zooms in
    }
    void EnterCity() {
        AppStatic->enterScene("city.uicity");
        ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    }
    // Returns the amount that the currency bar shows.
    std::string Amount(const std::string& currency) {
        auto& bar = dynamic_cast<ViewBase&>(Find("city.uicitymainuicurrency"));
        for (const script::Entry& cell : bar.ReadMember("currency").AsTable().Entries())
            if (cell.value.As<engine::Node>()->Property() == currency)
                return cell.value.As<engine::Node>()->Find<engine::Text>("#cyValue")->GetText();
        return "no such currency";
    }
    // Moves the building to the middle of the screen, and opens its dialog.
    void OpenBuilding(int64_t building) {
        GoToCityBuilding(building);
        Step(0.5);
        ASSERT_TRUE(Shows("city.uihallbuilding"));
    }
    int64_t Gold() { return PlayerRecord()->gold(); }
    // Taps the bubble over a building.
    void TapOn(int64_t building) {
        engine::Node& city = Find("city.uicity");
        auto marker = city.ScriptGet("buildUi").AsTable().Sub(building)["view"].As<ViewBase>();
        engine::Node& bubble = *marker->Find("collectContainer");
        Tap(bubble);
    }
};

}  // namespace

TEST_F(HomeCity, TheCameraZoomsInAndReturnsToItsLastPlace) {
    ASSERT_TRUE(CityViews().lastBgInfo);
    EXPECT_NEAR(CityViews().lastBgInfo->scX, 0.7, 0.001);
    TakeScreenshot("city");
    TakeScreenshot("city_tablet", {1024, 768});
    if (std::getenv("SHOTS")) {  // the whole city from above
        auto& map = dynamic_cast<CityMap&>(*Find("city.uicity").Children()[0]);
        map.SetScaleTo({1845, 1347}, map.LowestScale());
        Step(8);
        TakeScreenshot("city_whole", {2272, 1280});
        map.SetScaleTo({1170, 967}, 0.7f);
    }
    Drag({500, 300}, {300, 250});
    Step(2);
    CityViewState::Camera left = *CityViews().lastBgInfo;
    EnterCity();
    EXPECT_EQ(CityViews().lastBgInfo->x, left.x);
    EXPECT_EQ(CityViews().lastBgInfo->scX, left.scX);
}

TEST_F(HomeCity, ATaskOpensItsBuildingFromAnyPartOfTheMap) {
    constexpr int64_t hallToFour = 50022;
    World().FindOrThrow<record::homebuilding>({.tmplId = 101}).Set({.level = 3});
    World().DeleteAll<record::task>();
    World().Add<record::task>({.tmplId = hallToFour, .value = 0});
    SyncWorld();
    Step(4);
    // Drags the building out of view, because the guide's hand may have moved the map to it.
    for (int i = 0; i < 3; ++i) Drag({850, 450}, {300, 300});
    Step(2);
    Tap("taskQuick");
    EXPECT_TRUE(RunUntil([&] { return Shows("city.uihallbuilding"); }, 3));
}

TEST_F(HomeCity, ADoubleTapOnARewardDoesntStartTheNextTask) {
    constexpr int64_t archers = 50023;  // followed by a task on the world map
    World().DeleteAll<record::task>();
    World().Add<record::task>({.tmplId = archers, .value = -1, .completeTmplId = archers});
    SyncWorld();
    Step(4);
    const engine::Node& bar = Find("taskQuick");
    const engine::Vec2 finger = bar.ToWorld({bar.GetSize().width / 2, bar.GetSize().height / 2});
    server.quirks = dev::Quirks("later:1");
    for (int tap = 0; tap < 2; ++tap) {
        TapAt(finger);
        Step(0.4);
    }
    ASSERT_TRUE(RunUntil([] { return !OneRecord<record::task>({.completeTmplId = archers}); }));
    EXPECT_EQ(server.requests[MSG_TAG::Task_Complete], 1);
    for (int tap = 0; tap < 2; ++tap) {
        Step(0.25);
        TapAt(finger);
    }
    Step(3);
    EXPECT_TRUE(Shows("city.uicity"))
        << "the second tap doesn't follow a task that the player hasn't read yet";
}

TEST_F(HomeCity, GuidesWaitUntilTheCameraHasZoomedIn) {
    CityViews().lastBgInfo.reset();
    const ViewPtr city = AppStatic->MakeView("city.uicity", {});
    city->showWithScene();
    EXPECT_FALSE(IsScreenFree(ScreenPriority::Guide));
    constexpr int64_t hall = 101;
    dynamic_cast<CityFocus&>(*city).FocusToBuilding(hall, {});
    Step(3);
    EXPECT_TRUE(IsScreenFree(ScreenPriority::Guide));
}

TEST_F(HomeCity, GuidesFromOtherScenesShowTheBuilding) {
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    CityViews().lastBgInfo.reset();
    constexpr int64_t embassy = 119;
    GoToCityBuilding(embassy);
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uihallbuilding"); }));
    Step(3);
    EXPECT_TRUE(Shows("city.uihallbuilding"));
    CloseAllSecondaryViews();
    ExpectAnswers(Find("city.uicity").Self(), {{"it:IsFocusToBuilding(119, false)", "true"}});
}

TEST_F(HomeCity, ScriptsCanMoveTheCameraToBuildings) {
    ExpectAnswers(
        Find("city.uicity").Self(),
        {{"(function() local arrived = 0 it:FocusToBuilding(101, false, function() arrived = arrived + 1 end, true) "
          "return arrived, it:IsFocusToBuilding(101, false) end)()",
          "1 true"},
         {"(function() it:SetScaleTo({x = 1845, y = 1347}, 1) return it:IsFocusToBuilding(101, false) end)()",
          "false"},
         {"it:FocusToBuildingTmplUnderLevel(101, 0)", "false"}});
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    ExpectAnswers(Find("city.uicity").Self(),
                  {{"(function() it:onScaleUpdate() local marker = it.buildUi[101].view marker:onUpdate() "
                    "marker:collectUpdate() marker:onStyleChange() return marker.collectStyle end)()",
                    "5"}});
    EXPECT_TRUE(Shows("city.uihallbuilding"));
}

TEST_F(HomeCity, ATapOnTheLabelBelowARoundButtonPressesTheButton) {
    const auto tapWord = [&](const char* button) {
        const engine::Node& round = Find(button);
        TapAt(round.ToWorld({round.GetSize().width / 2, -6}));  // the lower half of the button's label
    };
    for (const auto& [button, screen] : {std::pair{"btTask", "task.uitask"}, {"btMail", "mail.uimail"}}) {
        tapWord(button);
        EXPECT_TRUE(RunUntil([&] { return Shows(screen); })) << button;
        Tap("btClose");
        Step(0.5);
    }
    tapWord("func_7");  // on the lower bar
    EXPECT_TRUE(RunUntil([&] { return Shows("team.uiteam"); }));
}

TEST_F(HomeCity, TheTaskButtonShinesForRewardsThatTheTaskBarDoesntShow) {
    auto& countrys = World().FindOrThrow<record::task>({.tmplId = 65000});
    EXPECT_FALSE(Shows("ring"));
    countrys.Set({.value = -1, .completeTmplId = 65000});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Shows("ring"); }));
    countrys.Set({.completeTmplId = 0});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !Shows("ring"); }));
}

TEST_F(HomeCity, NamesOfBuildingsArentCoveredAtFirst) {
    const auto boxOf = [](const engine::Node& node) {
        return node.ToWorldTransform() * engine::Rect{0, 0, node.GetSize().width, node.GetSize().height};
    };
    const int64_t highest = 10;  // buildings of this level have the widest plates
    for (auto* building : World().All<record::homebuilding>()) building->Set({.level = highest});
    SyncWorld();
    for (const Localization::Language& language : Localization::LANGUAGES)
        for (const engine::Size screen : {engine::Size{1136, 640}, {1024, 768}, {2400, 1080}}) {
            SetMultiLanguage(language.tag);
            engine::TheEngine().SetScreenSize(screen);
            CityViews().lastBgInfo.reset();
            EnterCity();
            Step(2);
            // What must not cover the next name: the bars, and the names that were checked before.
            std::vector<std::pair<std::string, engine::Rect>> covers;
            std::function<void(const engine::Node&)> addBars = [&](const engine::Node& node) {
                if (!node.IsVisible()) return;
                const engine::Rect box = boxOf(node);
                const bool isDrawn = dynamic_cast<const engine::Image*>(&node) != nullptr;
                if (isDrawn && box.width < engine::TheEngine().VisibleSize().width / 2)
                    covers.emplace_back(node.Name(), box);
                for (const engine::NodePtr& child : node.Children()) addBars(*child);
            };
            for (const char* bars : {"worldmap.ui.uimain", "city.uicitymainui", "city.uicitymainuicurrency"})
                addBars(Find(bars));
            const engine::Size visible = engine::TheEngine().VisibleSize();
            int names = 0;
            for (const script::Entry& entry : Find("city.uicity").ScriptGet("buildUi").AsTable().Entries()) {
                auto& marker = *entry.value.AsTable()["view"].As<ViewBase>();
                const auto& name = dynamic_cast<engine::Text&>(*marker.BoundNode("lbBuildName"));
                const engine::Rect box = boxOf(*name.Parent());
                if (!name.IsVisible() || !box.Intersects({0, 0, visible.width, visible.height})) continue;
                ++names;
                for (const auto& [cover, covered] : covers)
                    EXPECT_FALSE(covered.Intersects(box)) << language.name << " " << screen.width << ": "
                                                          << name.GetText() << " is covered by " << cover;
                covers.emplace_back(name.GetText(), box);
            }
            EXPECT_GE(names, 7);
        }
    SetMultiLanguage("");
}

// In this layout, a building's marker has an additional area over the building.
TEST_F(HomeCity, ALevelStandsAtTheCornerOfItsBuilding) {
    ChangedLayouts layouts;
    layouts.Add("ui/city/city_main_building.csb", R"(<Panel name="#iconBg"/>)");
    EnterCity();
    constexpr int64_t hall = 101;
    const script::Table building = Find("city.uicity").ScriptGet("buildUi").AsTable().Sub(hall);
    const engine::Node& level = *building["view"].As<ViewBase>()->Find("lyBuildLv");
    const script::Table offset = City().GetBuildingTmpl(hall).optoffset();
    EXPECT_GT(level.Position().x, 0) << "the level stands right of the building's middle";
    EXPECT_NEAR(level.Position().y / level.Scale(), offset.Number("y") + 12, 0.1);
}

TEST_F(HomeCity, ATapOpensABuildingAndADragMovesTheMap) {
    engine::Vec2 market{590, 270};
    double before = CityViews().lastBgInfo->x;
    Drag(market, market - engine::Vec2{80, 0});
    Step(1);
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    EXPECT_LT(CityViews().lastBgInfo->x, before - 70);
    GoToCityBuilding(106);
    Step(0.5);
    Tap("btClose");
    Step(0.5);
    TapAt({568, 300});
    Step(1);
    EXPECT_EQ(Text("lbBuildTitle"), "兵营");
}

TEST_F(HomeCity, YieldsAreCollectedAndTheBarCountsThemAfterwards) {
    World().FindOrThrow<record::homebuilding>({.tmplId = 121}).Add({.refreshTime = -36000});
    World()
        .FindOrThrow<row::calcore>({.currencyType = int64_t{CURRENCY_TYPE::Coin}})
        .Add({.refreshTime = -36000});
    SyncWorld();
    double coin = Currencies().GetCurrency(CURRENCY_TYPE::Coin);
    TapOn(121);  // the market's bubble
    ASSERT_TRUE(RunUntil([&] { return Currencies().GetCurrency(CURRENCY_TYPE::Coin) > coin; }));
    Step(0.3);
    TakeScreenshot("collected");
    std::string before = Currencies().GetCurrencyString(coin),
                after = Currencies().GetCurrencyString(Currencies().GetCurrency(CURRENCY_TYPE::Coin));
    EXPECT_TRUE(Shows("bag.uibagmultget"));
    EXPECT_EQ(Text("lbTitle"), "城堡收益");
    EXPECT_EQ(Amount("coin"), before);
    Step(4);  // the popup closes, and the coins fly to the bar
    EXPECT_EQ(Amount("coin"), after);
}

TEST_F(HomeCity, ABuildingIsUpgradedAndFinishedForGold) {
    World().FindOrThrow<record::homebuilding>({.tmplId = 101}).Set({.level = 5});
    // At a lower level, the building would be finished for free.
    World().FindOrThrow<record::homebuilding>({.tmplId = 102}).Set({.level = 4});
    SyncWorld();
    OpenBuilding(102);
    TakeScreenshot("upgrade");
    TakeScreenshot("upgrade_tablet", {1024, 768});
    EXPECT_EQ(Text("lbBuildTitle"), "酒馆");
    EXPECT_EQ(Text("btUpgrade"), "升级");
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil([] { return BuildingStateOf(102).upgradeTime > 0; }));
    Step(1);
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    TakeScreenshot("upgrading");

    OpenBuilding(102);
    EXPECT_FALSE(Shows("nodeNormal"));
    TakeScreenshot("speedup");
    int64_t gold = Gold();
    Tap("btSpeedUp");
    ASSERT_TRUE(RunUntil([] { return BuildingStateOf(102).level == 5; }));
    EXPECT_LT(Gold(), gold);
    Step(0.4);
    TakeScreenshot("built");
    Step(0.6);
    EXPECT_FALSE(Shows("city.uihallbuilding"));
}

TEST_F(HomeCity, AnOpenBuildingPageAcceptsNewMoney) {
    World().FindOrThrow<record::homebuilding>({.tmplId = 101}).Set({.level = 5});
    const CostList costs = UpgradeCosts(BuildingStateOf(102));
    ASSERT_FALSE(costs.empty());
    const auto hold = [&](double share) {
        for (const Cost& cost : costs)
            World().FindOrThrow<record::player>().Set(CURRENCY_NAME(cost.param),
                                                      std::ceil(cost.value * share));
        SyncWorld();
        Step(0.1);
    };
    hold(0.5);
    OpenBuilding(102);
    EXPECT_TRUE(IsGray(Find("btUpgrade")));
    hold(1);
    EXPECT_FALSE(IsGray(Find("btUpgrade")));
}

// The upgrade starts even if the record of the free builder arrives after the reply.
TEST_F(HomeCity, PayingForAFreeBuilderStartsTheUpgrade) {
    server.quirks = dev::Quirks("later:7");
    const int64_t now = server.FirstLord()->Now();
    World().FindOrThrow<record::player>().Set({.worker = 3});
    for (const int64_t busy : {103, 107, 121})
        World().FindOrThrow<record::homebuilding>({.tmplId = busy}).Set({.upgradeTime = now + 7200 + busy});
    SyncWorld();
    OpenBuilding(102);
    Tap("btUpgrade");
    Step(0.5);
    ASSERT_TRUE(Shows("base.view.uialert"));  // the offer of a monthly card
    Tap("btCancel");
    Step(0.5);
    ASSERT_TRUE(Shows("base.view.uialertbuy"));
    const int64_t gold = Gold();
    Tap("btSure");
    ASSERT_TRUE(RunUntil([] { return BuildingStateOf(102).upgradeTime > 0; }, 20));
    EXPECT_EQ(BuildingStateOf(103).upgradeTime, 0);
    EXPECT_GT(BuildingStateOf(107).upgradeTime, 0) << "the player pays only once";
    EXPECT_LT(Gold(), gold);
    Step(0.5);
    EXPECT_FALSE(Shows("city.uihallbuilding"));
}

TEST_F(HomeCity, ABuilderWhoIsFreeBeforeThePaymentCostsNothing) {
    const int64_t now = server.FirstLord()->Now();
    World().FindOrThrow<record::player>().Set({.worker = 3});
    for (const int64_t busy : {103, 107, 121})
        World().FindOrThrow<record::homebuilding>({.tmplId = busy}).Set({.upgradeTime = now + 7200 + busy});
    SyncWorld();
    OpenBuilding(102);
    Tap("btUpgrade");
    Step(0.5);
    Tap("btCancel");  // declines the monthly card
    Step(0.5);
    ASSERT_TRUE(Shows("base.view.uialertbuy"));
    World().FindOrThrow<record::homebuilding>({.tmplId = 103}).Set({.upgradeTime = 0});
    SyncWorld();
    const int64_t gold = Gold();
    Tap("btSure");
    EXPECT_TRUE(RunUntil([] { return BuildingStateOf(102).upgradeTime > 0; }, 20));
    EXPECT_EQ(Gold(), gold);
}

TEST_F(HomeCity, TheCountryIsAskedOnceForHelpWithAnUpgrade) {
    const int64_t building = 121;  // the market, in the middle of the screen
    World()
        .FindOrThrow<record::homebuilding>({.tmplId = building})
        .Set({.upgradeTime = server.FirstLord()->Now() + 7200});
    SyncWorld();
    TapOn(building);
    ASSERT_TRUE(RunUntil(
        [&] { return OneRecord<record::countryBuildingHelp>({.helpPlayerId = PlayerId()}) != nullptr; }));
    EXPECT_EQ(BubbleOf(BuildingStateOf(building)), BuildingBubble::UpgradeGold)
        << "after the call for help the next tap offers to pay";
}

TEST_F(HomeCity, TheListOffersUpgradesAndNamesWhatIsMissing) {
    World().FindOrThrow<record::homebuilding>({.tmplId = 107}).Set({.level = 5});
    SyncWorld();
    Open("city.uihall");
    Step(1);
    TakeScreenshot("hall");
    TakeScreenshot("hall_tablet", {1024, 768});
    Tap("building_103");
    EXPECT_TRUE(Shows("city.uihallbuilding"));
    Tap("btClose");
    Step(0.5);
    Tap("building_107");  // requires a higher level of the hall
    EXPECT_FALSE(Shows("city.uihallbuilding"));
    EXPECT_EQ(Text("lbUpgradeErr"), "需要主城大厅6级");
    TakeScreenshot("hall_hint");
}

TEST_F(HomeCity, TheQueuesShowTheirPlacesAndCanBeExtended) {
    OpenBuilding(102);
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil([] { return BuildingStateOf(102).upgradeTime > 0; }));
    Step(1);
    // One of the two places is free.
    EXPECT_EQ(Find("btHomeWork_1").Find<engine::Text>("homeWorkTime")->GetText(), "1/2");
    Tap("btHomeWork_1");
    Step(0.1);
    TakeScreenshot("queue");
    int64_t builders = PlayerRecord()->worker();
    Tap("btOpon");
    Step(0.3);
    TakeScreenshot("hire");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->worker() == builders + 1; }));
    Step(1);
    const auto aside = [&] {  // horizontal distance between the content of both tabs
        return Find("btTab_1").Find("ndContent")->Position().x -
               Find("btTab_2").Find("ndContent")->Position().x;
    };
    EXPECT_EQ(aside(), -10);
    Tap("btTab_2");
    TakeScreenshot("queue_train");
    EXPECT_EQ(aside(), 10);
}

TEST_F(HomeCity, TheOlderPanelNamesEachPriceAndFinishesWithoutAQuestion) {
    const int64_t building = 121, seconds = 7200;
    World()
        .FindOrThrow<record::homebuilding>({.tmplId = building})
        .Set({.upgradeTime = server.FirstLord()->Now() + seconds});
    SyncWorld();
    Open("city.uicitywork", 1);
    Step(0.5);
    TakeScreenshot("older_queue");
    TakeScreenshot("older_queue_tablet", {1024, 768});
    EXPECT_EQ(std::stoll(FindWidgetIn(Find("homeWork_1"), "optCostValue")->ScriptText()),
              CityMgr::GetFastBuildCostGold(seconds - 1));
    EXPECT_TRUE(ShowsText("立即建造"));
    const int64_t gold = Gold(), level = BuildingStateOf(building).level;
    Tap("btSpeed");
    EXPECT_TRUE(RunUntil([&] { return BuildingStateOf(building).level == level + 1; }));
    EXPECT_LT(Gold(), gold);
    Tap("btTab_2");
    Step(0.5);
    TakeScreenshot("older_queue_train");
}

TEST_F(HomeCity, ACarriageBringsWhatTheFieldYields) {
    auto table = [](const std::string& name, const std::string& text) {
        std::string path = base::TheFiles().WritablePath() + "config/worldmap/" + name;
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        std::ofstream(path) << text;
    };
    table("building/9000001.lua", "{param=9000002}");
    table("respoint/9000002.lua", "{yieldType=4, yieldPeriod=60}");
    base::TheFiles().AddSearchPath(base::TheFiles().WritablePath(), true);
    World().Add<record::building>({.tmplId = 9000001, .status = 1});
    World().Add<record::respoint>({.buildId = 9000001, .yield = 5, .freshTime = server.FirstLord()->Now()});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::respoint>() != nullptr; }));
    EnterCity();
    Step(5);
    TakeScreenshot("carriage_drives");
    EXPECT_FALSE(CityViews().IsHorseMoved(CURRENCY_TYPE::Stone));
    Step(5);
    EXPECT_TRUE(CityViews().IsHorseMoved(CURRENCY_TYPE::Stone));
    TakeScreenshot("carriage");
    CollectAllYields(Scene());
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uibagmultget"); }));
    EXPECT_EQ(Text("lbTitle"), "野外收益");
}
