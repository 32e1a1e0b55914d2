// Tests layouts whose roots, points and cards have other places and sizes than the game's own.
#include <regex>

#include "app/models/plotmgr.h"
#include "changedlayouts.h"
#include "everyview.h"
#include "record/army.h"
#include "record/social.h"
#include "row/alliance.h"
#include "rules/clock/servertime.h"
#include "support/screentexts.h"

using namespace engine;

namespace {

struct OwnPlaces : EveryView {
    ChangedLayouts layouts;
    static bool IsOnScreen(const Node& node) {
        const Size screen = TheEngine().VisibleSize();
        const Rect box = node.WorldBox();
        return box.x >= 0 && box.y >= 0 && box.Right() <= screen.width && box.Top() <= screen.height;
    }
};

}  // namespace

TEST_F(OwnPlaces, AStoryWorksWithAnyRoot) {
    for (const char* root : {R"(<Node w="1136" h="640"><Node name="#nodeRoot" w="1136" h="300">)",
                             R"(<Node><Node name="#nodeRoot" anchor="0 0">)"}) {
        layouts.Put("ui/plot/plot_main.csb", std::string(root) + R"(
            <Panel name="#plotMask" touch="true" w="1136" h="640"/><Panel name="#plotBg" h="200" y="0"/><Panel name="#plotIcon" y="0"/>
            <Panel name="#plotDlgBg" w="600" h="160" y="40" anchor="0 0"><Rich name="#plotDlg" size="24" wrap="500" x="40" anchor="0 0.5"/></Panel>
            </Node></Node>)");
        const ViewPtr story = Plots().ForceOpenPlot(40002);
        Step(1);
        EXPECT_TRUE(IsOnScreen(Find("plotDlg"))) << root;
        EXPECT_NEAR(Find("plotDlgBg").WorldBox().y, 40, 1);
        const Size screen = TheEngine().VisibleSize();
        for (int line = 0; line < 10 && story->Parent(); ++line) {
            TapAt(line % 2 ? Vec2{4, 4} : Vec2{screen.width - 4, screen.height - 4});
            Step(1);
            RunUntil([&] { return !story->Parent(); }, 0.2);
        }
        EXPECT_FALSE(story->Parent()) << root;
    }
    TakeErrors();
}

TEST_F(OwnPlaces, CopiesShowInANodeWithoutASize) {
    std::string layout = ChangedLayouts::Text("ui/hero/hero_upgratestar.csb");
    const std::string holder = R"(name="#ndCards" w="900" h="124")";
    ASSERT_NE(layout.find(holder), std::string::npos);
    const auto hero = OneRecord<record::hero>();
    World().Add<record::hero>({.tmplId = hero->tmplId(), .level = 1, .star = 0});
    SyncWorld();
    const auto height = [&] {
        Open("hero.uiheroupgradestar", hero);
        return FindRowIn(Find("ndCards"), 1).WorldBox().height;
    };
    const float ours = height();
    layouts.Put("ui/hero/hero_upgratestar.csb",
                layout.replace(layout.find(holder), holder.size(), R"(name="#ndCards")"));
    EXPECT_GE(height(), ours * 0.8f);
    TakeScreenshot("copies_own_holder");
}

TEST_F(OwnPlaces, LongTextsBreakWithoutAWidthInTheLayout) {
    std::string words;
    for (int i = 0; i < 60; ++i) words += "边境那座矿";
    World().Add<row::guildnote>(
        {.guildId = 77, .noteGuildId = 1, .noteName = "Brock", .note = words, .time = 1});
    World().Add<record::talk>(
        {.type = 1, .time = ServerTime() + 5, .talkPlayerName = "Ann", .content = words});
    SyncWorld();
    struct Case {
        const char *view, *arguments, *layout, *text;
        float most;
    };
    for (const auto& [view, arguments, layout, text, most] :
         {Case{"hero.uiheroskillupgrade", "hero:2 1 heroskill:", "ui/hero/hero_skill_lvup.csb", "skDesc",
               450},
          {"alliance.uiguestbook", "77", "ui/alln/alln_guestbook_node.csb", "labelNote", 558},
          {"city.uicitymainui", "", "ui/city/city_main_ui.csb", "lbNewChat", 300}}) {
        static const std::regex wrap(" wrap=\"\\d+\"");
        layouts.Put(layout, std::regex_replace(ChangedLayouts::Text(layout), wrap, ""));
        Look(view, arguments);
        const engine::Size size = Find(text).GetSize();
        EXPECT_LE(size.width, most) << text;
        EXPECT_GT(size.width, most * 0.8f) << text;
    }
}

TEST_F(OwnPlaces, NamesOfRewardsStayInTheirCells) {
    for (const char* cell : {"ui/worldmap/map_treasurenode.csb", "ui/base/base_drop.csb"})
        layouts.Put(
            cell,
            R"(<Node w="98" h="98"> <Node name="#ndIcon"/> <Text name="#lbAmt" y="80"/> <Text name="#lbName" size="26"/> </Node>)");
    const std::string ticket = "{{type=4,param=174,amount=2}}";
    for (const auto& [view, arguments] :
         {std::pair{"activity.uichest", "{dropList=" + ticket + "} true ()"},
          {"base.view.uialertdropbuy", ticket + " {{type=1,param=1,value=40}} 2 ()"}}) {
        Look(view, arguments);
        const Rect name = Find("lbName").Box();
        EXPECT_LE(name.width, 120) << view;
        EXPECT_GT(name.height, 50) << "a long name takes two lines";
    }
}

TEST_F(OwnPlaces, PricesRunToTheRightFromAPoint) {
    for (const auto& [view, layout, node] :
         {std::tuple{"worldmap.ui.uibootcamp", "ui/worldmap/map_recruit.csb", "costNode"},
          {"soldier.uisoldierrecruit", "ui/soldier/solider_recruit.csb", "costNode"}}) {
        static const std::regex centred("@costListH\" w=\"\\d+\" h=\"\\d+\"");
        layouts.Put(layout, std::regex_replace(ChangedLayouts::Text(layout), centred, "\""));
        Look(view, ViewExample(view));
        const Node& place = Find(node);
        ASSERT_FALSE(place.Children().empty()) << view;
        EXPECT_EQ(place.Children().front()->ToWorld({}), place.ToWorld({})) << view;
    }
}

TEST_F(OwnPlaces, BackgroundsCoverTheScreenFromAnyCorner) {
    constexpr Size wide{2400, 1080};
    const std::string corner = R"(anchor="0 0" x="-568" y="-320" w="568" h="320" scale="2")";
    for (const auto& [view, layout, node] :
         {std::tuple{"team.uiteamcreate", "ui/troops/troops_create.csb", "blackBg"},
          {"bag.uibaggetfloat", "ui/campaign_battle/nation_season_active_get.csb", "lyTouch"}}) {
        const std::regex own("(name=\"#" + std::string(node) + "\")( w=\"1136\" h=\"640\")?");
        layouts.Put(layout, std::regex_replace(ChangedLayouts::Text(layout), own, "$1 " + corner));
        TheEngine().SetScreenSize(wide);
        TheEngine().RunScene(New<engine::Scene>("test"));
        const ViewPtr shown = AppStatic->MakeView(view, ReadViewArguments(ViewExample(view)));
        const Rect box = shown->Find(node)->WorldBox();
        EXPECT_LE(box.x, 0) << view;
        EXPECT_GE(box.Right(), TheEngine().VisibleSize().width) << view;
    }
}

// The root of such a page is a point around which everything lies. The test puts it into an additional node.
TEST_F(OwnPlaces, PagesWithoutASizeKeepTheirPlace) {
    for (const auto& [view, layout, node] :
         {std::tuple{"team.uiteam", "ui/troops/troops_troops.csb", "nodeHero"},
          {"alliance.uialliancemain", "ui/alliance/main_member.csb", "lyList"},
          {"soldier.uisoldier", "ui/soldier/solider_main.csb", "soldierName"}}) {
        const auto place = [&, view = view, node = node] {
            Look(view, ViewExample(view));
            return Find(node).ToWorld({});
        };
        const Vec2 ours = place();
        std::string text = ChangedLayouts::Text(layout);
        const size_t root = text.find("<Node ");
        layouts.Put(layout, text.insert(root + 6, "x=\"0\" y=\"0\" ").insert(root, "<Node>") + "</Node>");
        EXPECT_LT(place().Distance(ours), 5) << view;
    }
}
