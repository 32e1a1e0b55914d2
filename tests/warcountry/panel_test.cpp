// Tests the country's panel: its open pages, announcement, level and title holders.
#include "app/controls/colorutil.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/tab.h"
#include "config/city.h"
#include "engine/editbox.h"
#include "native/tags/people.h"
#include "native/tags/war.h"
#include "record/city.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/player.h"
#include "rules/city/citymgr.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "support/onlinegame.h"
#include "views/changedlayouts.h"

namespace {
struct CountryPanel : OnlineGame {
    enum Page {
        Mine = 1,
        Titles,
        Communication,
        Shop,
        Chariots,
        Ranking,
        Offices,
        WarShop,
        Exchequer,
        WarTeams
    };
    engine::Node& TabOf(int page) { return Find("#btTab_" + std::to_string(page)); }
    bool IsOpen(int page) { return !IsGray(TabOf(page)); }
    std::string Shown(ViewPtr panel) {
        engine::NodePtr area = panel->BoundNode("ndTabView");
        return area->Children().empty() ? "" : area->Children().front()->Name();
    }
};
}  // namespace

TEST_F(CountryPanel, PagesOpenWhenTheirConditionsAreMet) {
    int64_t embassy = City().BuildingOfFunc(CityMgr::BuildingFunc_Embassy).id();
    auto& building = World().FindOrThrow<record::homebuilding>({.tmplId = embassy});
    building.Set({.level = 0});
    World().FindOrThrow<record::player>().Set({.warGuide = 0});
    SyncWorld();
    ViewPtr panel = Open("war.country.uicountry", Offices);
    EXPECT_EQ(Shown(panel), "");  // the page was refused, and no other one was chosen
    EXPECT_FALSE(IsOpen(Offices) || IsOpen(Communication) || IsOpen(Chariots));
    EXPECT_TRUE(IsOpen(Titles) && IsOpen(Ranking));
    EXPECT_FALSE(Shows("#btTab_10"));  // no war teams in the first war level
    Tap("#btTab_3");
    EXPECT_EQ(Shown(panel), "");
    building.Set({.level = 1});
    World().FindOrThrow<record::player>().Set({.warGuide = 3});
    World().FindOrThrow<record::warjoiner>().Set(
        {.workId = LogicGlobalDef.Int("War_ChariotWarTitleLeveLimit")});
    World().FindOrThrow<row::dsplayerinfo>().Set({.warLevel = 2});
    SyncWorld();
    EXPECT_TRUE(IsOpen(Offices) && IsOpen(Communication) && IsOpen(Chariots));
    EXPECT_TRUE(Shows("#btTab_10"));
    Tap("#btTab_7");
    EXPECT_EQ(Shown(panel), "war.country.uicountryoffice");
    Tap("#btTab_1");
    EXPECT_EQ(Shown(panel), "war.country.uicountrymine");
    panel->ScriptCall("selectTitleAndLightUp", script::Args(nullptr, 0));
    EXPECT_EQ(Shown(panel), "war.country.uicountrywork");
}

TEST_F(CountryPanel, WithoutACountryItHasNoNews) {
    EXPECT_TRUE(IsHaveDot("war.country.uicountry"));
    World().FindOrThrow<row::dsplayerinfo>().Set({.countryId = 0});
    SyncWorld();
    EXPECT_FALSE(IsHaveDot("war.country.uicountry"));
}

TEST_F(CountryPanel, OnlySomeMayWriteTheAnnouncement) {
    Open("war.country.uicountrymine");
    Tap("lyDesc");
    EXPECT_FALSE(Shows("editDesc"));
    World().Add<record::warCountryServant>({.tmplId = 2, .warPlayerId = PlayerId()});
    SyncWorld();
    Tap("lyDesc");
    Step(0.5);
    auto& edit = dynamic_cast<engine::EditBox&>(Find("editDesc"));
    std::string longest;
    for (int i = 0; i < 48; ++i) longest += "国";
    edit.SetText(longest + "国");
    Tap("btSure");
    EXPECT_EQ(server.requests[MSG_TAG::Country_ChangeDesc], 0);
    edit.SetText(longest);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return Text("lbDesc") == longest; }));
    Step(0.5);
    TakeScreenshot("announcement");
}

TEST_F(CountryPanel, TheNextCountryLevelAsksForForceAndACity) {
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    for (auto* city : World().All<record::warcity>({.countryId = 1}))
        if (War().IsWarBigCity(city->cityId())) city->Set({.countryId = 0});
    country.Set({.force = 90, .level = 1});
    SyncWorld();
    CountryLevel level = LevelOf(*CampaignMapMgr::Country());
    EXPECT_TRUE(level.HasEnoughForce(*CampaignMapMgr::Country()));
    EXPECT_FALSE(level.HasHighEnoughCity());
    Open("war.country.uicountrymine");
    EXPECT_TRUE(Shows("lbNext"));
    country.Set({.level = 11});
    SyncWorld();  // while the page is open
    EXPECT_FALSE(LevelOf(*CampaignMapMgr::Country()).next);
    EXPECT_TRUE(Shows("lbTopLevel") && !Shows("lbNext") && !Shows("lbNeed"));
}

TEST_F(CountryPanel, TitleHoldersAreThoseOfThePlayersCountry) {
    const auto asked = [&] { return server.requests[MSG_TAG::War_VisitCountryWork]; };
    Open("war.uiwarcountrymine");
    ASSERT_TRUE(RunUntil([&] { return asked() == 1 && MsgDelegate.GetWaitingDesc().empty(); }));
    Open("war.uiwarcountrymine");
    EXPECT_TRUE(MsgDelegate.GetWaitingDesc().empty()) << "the server isn't asked again for a while";
    World().FindOrThrow<record::warjoiner>().Set({.countryId = 2});
    SyncWorld();
    Open("war.uiwarcountrymine");
    EXPECT_TRUE(RunUntil([&] { return asked() == 2; }));
}

TEST_F(CountryPanel, ARankingWithoutASizeStaysInItsWindow) {
    ChangedLayouts layouts;
    layouts.Put("ui/country/info_rank.csb", "<Node/>");
    const ViewPtr window = Open("war.uiwarcountryinfo", 2);
    Step(0.5);
    TakeScreenshot("ranking_bare");
    const engine::Rect frame = window->getResourceNode()->Box(),
                       card = Find("war.uiwarcountryranknode").WorldBox();
    EXPECT_GT(card.x, (1136 - frame.width) / 2) << "the first card lies inside of the window";
}
