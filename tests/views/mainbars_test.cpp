// Tests the display that lies over every map. Each scene hands it over to the next scene. Its pointer shows
// the way to places outside the screen.
#include <filesystem>

#include "app/controls/colorutil.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/worldmap/ui/mappointer.h"
#include "changedlayouts.h"
#include "engine/image.h"
#include "guide/guidegame.h"
#include "record/player.h"
#include "support/answers.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {

struct Map : engine::Node, PointedMap {
    engine::Vec2 home;
    int visits = 0;
    std::optional<engine::Vec2> PointerTarget() override { return home; }
    void GoToPointerTarget() override { ++visits; }
};

struct MainBars : Game {
    std::shared_ptr<Map> map = engine::New<Map>();
    enum { onMap = 1, inCity = 2 };
    void SetUp() override {
        Game::SetUp();
        AppStatic->ClearConstView();  // left over from an earlier test
    }
    void TearDown() override {
        AppStatic->ClearConstView();
        Game::TearDown();
    }
};

struct NewPlayer : OnlineGame {
    void SetUp() override {
        dev::Lord& lord = server.FindOrCreateLord(account);
        server.realm.RunTransaction(lord, [&] {
            constexpr int64_t level = 8;
            lord.FindOrThrow<record::player>().Set({.level = level});
            for (const char* tag : {"openfunc", "task"}) lord.DeleteAll(tag);
        });
        OnlineGame::SetUp();
    }
};

}  // namespace

TEST_F(NewPlayer, LockedButtonsNameTheirCondition) {
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    Step(2);
    // Closes the day's advice.
    for (int i = 0; i < 20 && Shows("plot.uiplot"); ++i) TapAt({900, 300}), Step(0.5);
    TakeScreenshot("bar_closed");
    TakeScreenshot("bar_closed_tablet", {1024, 768});
    for (const auto& [way, word] : {std::pair{"func_0", "需要开启世界地图"},
                                    {"func_2", "功能暂未开启"},
                                    {"func_24", "铁匠铺尚未建造"},
                                    {"btnRank", "需要领主等级达到9级才可查看战力排行"},
                                    {"btnAbyss", "玩家等级达到19级，才会开启该系统。"}}) {
        EXPECT_FALSE(ShowsText(word)) << way;
        Tap(way);
        EXPECT_TRUE(RunUntil([&] { return ShowsText(word); }, 2)) << way;
    }
    Tap("func_4");
    EXPECT_TRUE(RunUntil([&] { return Shows("hero.uiherolist"); }))
        << "the heroes can be opened from the start";
}

TEST_F(MainBars, ThePointerShowsTheWayHome) {
    map->home = {3000, 320};
    Open("worldmap.ui.uimain", onMap, map);
    Step(1);
    TakeScreenshot("pointer");
    engine::Vec2 place = Find("playerPointer").ToWorld({});
    EXPECT_GT(place.x, 900);
    EXPECT_NEAR(place.y, 320, 30);
    Tap("btnPointer");
    EXPECT_EQ(map->visits, 1);
    map->home = {500, 300};
    Step(1);
    EXPECT_FALSE(Shows("playerPointer"));
}

TEST_F(MainBars, AllScenesShareTheSameBars) {
    Guides().SetFuncOpen(GuideMgr::FuncDef_City);
    map->home = {-500, 320};
    ViewPtr display = Open("worldmap.ui.uimain", onMap, map);
    EXPECT_TRUE(Shows("btnEnterCity"));
    EXPECT_TRUE(Shows("playerPointer"));
    EXPECT_EQ(Open("worldmap.ui.uimain", inCity, map), display);
    Step(1);
    EXPECT_FALSE(Shows("btnEnterCity"));
    EXPECT_FALSE(Shows("playerPointer"));
}

// In this layout, the pointer's track has a corner, each map has its own sign, and some parts lie over
// others.
TEST_F(MainBars, LayoutsMaySplitTheBars) {
    ChangedLayouts layouts;
    const std::string name = "ui/worldmap/map_main.csb";
    std::string text = ChangedLayouts::Text(name);
    for (size_t at; (at = text.find("#route_")) != std::string::npos;) text.replace(at, 7, "other");
    text.replace(text.find("name=\"img0\""), 11, "name=\"img1\"");
    text.insert(text.find("<Image name=\"img1\""), "<Image name=\"img3\" pic=\"art/dot.png\"/>");
    layouts.Put(name, text);
    layouts.Add(name,
                R"(<Node name="#route_1" left="100" top="100"/><Node name="#route_2" left="900" top="100"/>
        <Node name="#route_3" left="900" top="540"/><Node name="#route_4" left="100" top="540"/>
        <Image name="#mainmenuBtnOut_1" pic="art/dot.png"/><Image name="#mainmenuBtnOut_2" pic="art/dot.png"/>
        <Image name="#upLyDiscovery" pic="art/dot.png"/><Image name="#upNdNotice" pic="art/dot.png"/>)");
    layouts.Put("ui/worldmap/map_main_funcbutton.csb",
                R"(<Panel w="82" h="84"> <Button name="#btComp" pic="art/round.png"/> <Node name="#iconSpr"/>
        <Text name="#nameNode" size="18"/> <Image name="#sprDot" pic="art/dot.png"/> </Panel>)");
    map->home = {3000, 320};
    ForgetPlayer();
    Open("worldmap.ui.uimain", onMap, map);
    Step(1);
    EXPECT_TRUE(IsGray(Find("iconSpr"))) << "the icon of the country is grey while it is closed";
    EXPECT_NEAR(Find("playerPointer").ToWorld({}).x, 900, 1);
    EXPECT_TRUE(Shows("img1") && !Shows("img3"));
    EXPECT_TRUE(Shows("mainmenuBtnOut_1") && !Shows("mainmenuBtnOut_2"));
    EXPECT_EQ(Shows("upLyDiscovery"), Shows("lyDiscovery"));
    EXPECT_FALSE(Shows("upNdNotice"));
    constexpr int inWar = 3;
    Open("worldmap.ui.uimain", inWar, map);
    EXPECT_TRUE(Shows("img3") && !Shows("img1"));
    EXPECT_FALSE(Shows("upLyDiscovery"));
}

TEST_F(MainBars, ButtonsMoveUpWithoutTheLivenessBar) {
    ChangedLayouts layouts;
    layouts.Add("ui/city/city_main_ui.csb", R"(<Node name="#btnMailBG" x="10" y="300"/>
        <Image name="#dotAbyss" pic="art/dot.png"/><Image name="#dotFubox" pic="art/dot.png"/>)");
    const auto column = [this](bool overTheWar) {
        Open("city.uicitymainui", overTheWar);
        return Find("btnMailBG").Position().y;
    };
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_EQ(column(false), 330);
        EXPECT_EQ(column(true), 300);
        EXPECT_FALSE(Shows("dotAbyss") || Shows("dotFubox"));
    }
}

TEST_F(MainBars, ScriptsCanLockCountersAndFindWhereRewardsFly) {
    ExpectAnswers(Open("worldmap.ui.uimain", inCity, map),
                  {{"(function() it:LockActionPoint('test', 5) local held = it:IsLockActionPoint() "
                    "it:UnlockActionPoint('test') return held, it:IsLockActionPoint() end)()",
                    "true false"},
                   {"it.typeUI, it:GetItemDestPos().x > it:GetHeroXPDestPos().x, it:GetXPDestPos().x > 0",
                    "2 true true"}});
    ExpectAnswers(
        Open("city.uicitymainui", false),
        {{"(function() for _, call in ipairs{'LockXP', 'AddXP', 'UnlockXP', 'onUpdateInfo'} do it[call](it, 5) "
          "end return 'taken' end)()",
          "taken"}});
}

TEST_F(MainBars, CurrenciesUseDeliveredSmallPictures) {
    const std::string folder = base::TheFiles().WritablePath() + "delivered";
    std::filesystem::create_directories(folder + "/mainmenu");
    engine::WritePng(engine::Pixels(40, 40), folder + "/mainmenu/coin.png");
    base::TheFiles().AddSearchPath(folder, true);
    Open("city.uicitymainuicurrency");
    std::set<std::string> shown;
    const std::function<void(const engine::Node&)> look = [&](const engine::Node& node) {
        if (const auto* image = dynamic_cast<const engine::Image*>(&node)) shown.insert(image->PictureName());
        for (const engine::NodePtr& child : node.Children()) look(*child);
    };
    look(Find("city.uicitymainuicurrency"));
    EXPECT_TRUE(shown.contains("mainmenu/coin.png"));
    EXPECT_TRUE(shown.contains("icon/currency/wood.png"));
    std::filesystem::remove_all(folder);
    base::TheFiles().ForgetFoundPaths();
}
