// Tests layouts that mark nodes as "new", which gives their screens another look.
#include <regex>

#include "app/controls/popup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/tableviewutil.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/hero/uiherohead.h"
#include "changedlayouts.h"
#include "config/heroes.h"
#include "engine/clipping.h"
#include "engine/device.h"
#include "everyview.h"
#include "record/army.h"
#include "record/battles.h"
#include "record/country.h"
#include "row/player.h"
#include "rules/army/combatteammgr.h"
#include "rules/hero/heromanager.h"
#include "support/screentexts.h"

using namespace engine;

namespace {

struct NewLook : EveryView {
    ChangedLayouts layouts;
    // Returns the height of a cell. The first row stands at the cell's lower edge.
    float CellHeight(const std::string& list) {
        Node& area = Find(list);
        return area.ToWorld({0, area.GetSize().height}).y - FindRowIn(area, 1).ToWorld({}).y;
    }
};

}  // namespace

TEST_F(NewLook, ChoosesTheCellsOfAList) {
    Open("bag.uibag", 0);
    TakeScreenshot("bag");
    EXPECT_EQ(CellHeight("lyList"), 110);
    layouts.Mark("ui/bag/bag.csb", "#lyList", "new");
    Open("bag.uibag", 0);
    TakeScreenshot("bag_new");
    EXPECT_EQ(CellHeight("lyList"), 100);
    layouts.Mark("ui/bag/bag.csb", "#lyList", "new, cellH=130");
    Open("bag.uibag", 0);
    EXPECT_EQ(CellHeight("lyList"), 130);
}

TEST_F(NewLook, RowsHaveADefaultHeight) {
    struct Rows {
        const char *view, *layout, *property;
        float height;
    };
    World().Add<record::battledevoterank>(
        {.battleId = 1, .countryId = World().FindOrThrow<row::dsplayerinfo>().countryId(), .rank = 1});
    World().Add<record::warCountryServantApply>({.warPlayerId = 7});
    SyncWorld();
    for (const Rows& rows : std::initializer_list<Rows>{
             {"war.uiwarbattlerank", "ui/campaign_battle/campaign_main_ranking.csb", "new", 66},
             {"war.warrank.uirankingdie", "ui/campaign_battle/campaign_main_ranking_die.csb", "", 54},
             {"war.warrank.uirankingcity", "ui/campaign_battle/campaign_main_ranking_city.csb", "", 58},
             {"war.country.uicountryofficeappoint", "ui/country/appoint.csb", "", 60.42f},
             {"war.country.uicountryunionreq", "ui/country/union_list.csb", "", 58}}) {
        static const std::regex own("property=\"fit, cellH=\\d+\"");
        layouts.Put(rows.layout, std::regex_replace(ChangedLayouts::Text(rows.layout), own,
                                                    "property=\"" + std::string(rows.property) + "\""));
        Look(rows.view, ViewExample(rows.view));
        const CellPtr row = FindListIn(Find("lyList")).CellAt(0);
        ASSERT_TRUE(row) << rows.view;
        EXPECT_FLOAT_EQ(row->GetSize().height, rows.height) << rows.view;
    }
}

TEST_F(NewLook, ShowsAHeroAsACardOrInSeparateParts) {
    const auto hasCard = [this] { return Find("heroIcon").Find("hero.uiherohead") != nullptr; };
    const auto team = OneRecord<record::team>({.pos = 1});
    Open("team.uiteamcreate", team, 1);
    TakeScreenshot("leader_new");
    EXPECT_TRUE(hasCard());
    std::string plain = ChangedLayouts::Text("ui/troops/hero_details.csb");
    const std::string holder = "name=\"#heroIcon\" property=\"new\"";
    plain.replace(plain.find(holder), holder.size(), "name=\"#heroIcon\"");
    plain.insert(
        plain.rfind("</"),
        "<Text name=\"#heroName\" left=\"50\" top=\"190\"/><Text name=\"#heroLevel\" text=\"Lv.{1}\" left=\"50\" top=\"220\"/>");
    layouts.Put("ui/troops/hero_details.csb", plain);
    Open("team.uiteamcreate", team, 1);
    TakeScreenshot("leader_plain");
    EXPECT_FALSE(hasCard());
    const auto hero = OneRecord<record::hero>({.dataId = team->heroId()});
    EXPECT_EQ(Text("heroLevel"), "Lv." + std::to_string(hero->level()));
    EXPECT_FALSE(Text("heroName").empty());
    layouts.Put("ui/troops/hero_details.csb", plain.replace(plain.find("Lv.{1}"), 6, "30"));
    Open("team.uiteamcreate", team, 1);
    EXPECT_EQ(Text("heroLevel"), std::to_string(hero->level()))
        << "the example text of the layout is replaced";
}

TEST_F(NewLook, APopupsCloseButtonNeedsNoInit) {
    const std::string layout = "ui/activity/activity_notice_rule.csb", word = "@btCloseSecond";
    std::string text = ChangedLayouts::Text(layout);
    ASSERT_NE(text.find(word), std::string::npos);
    layouts.Put(layout, text.erase(text.find(word), word.size()));
    Open("activity.uiactivitynoticerule");
    ASSERT_FALSE(ShownSecondaryViews().empty());
    const ViewBase& popup = *ShownSecondaryViews().back();
    dynamic_cast<Widget&>(Find("btClose")).Click();
    EXPECT_TRUE(IsClosing(popup));
}

// A layout may have slots for rewards instead of a row.
TEST_F(NewLook, RewardsLieInTheSlotsOfALayout) {
    const std::string slot =
        "<Node w=\"90\" h=\"90\"><Node name=\"#ndIcon\"/><Image name=\"#imgBg\" pic=\"art/slotframe.png\"/>"
        "<Text name=\"#lbAmt\"/></Node>";
    const auto named = [&](const std::string& name) {
        return "<Node name=\"" + name + "\"" + slot.substr(5);
    };
    const auto filled = [this](const std::string& list) {
        const auto& amount = dynamic_cast<engine::Text&>(*Find(list + "_1").Find("lbAmt"));
        return !amount.GetText().empty() && !Shows(list + "_9");
    };
    std::string pack = ChangedLayouts::Text("ui/activity/activity_gift_node.csb");
    const std::string row = "name=\"#ndDrops\"";
    pack.erase(pack.find(row), row.size());
    layouts.Put("ui/activity/activity_gift_node.csb",
                pack.insert(pack.rfind("</"), named("#item_1") + named("#item_4") + named("#item_9")));
    Open("activity.uiactivitypaytimelimit", 1);
    TakeScreenshot("pack_slots");
    EXPECT_TRUE(filled("item"));

    std::string goods = ChangedLayouts::Text("ui/activity/activity_discount.csb");
    const std::string cell = "<Node name=\"#ndDrop\" cy=\"70\"/>",
                      price = "<Node name=\"#lyCost\" w=\"220\" bottom=\"76\"/>";
    goods.replace(
        goods.find(cell), cell.size(),
        "<Node w=\"90\" h=\"90\" cy=\"70\"><Node name=\"#ndIcon\"/></Node><Text name=\"#lbAmount\"/><Text name=\"#lbName\"/>");
    goods.replace(
        goods.find(price), price.size(),
        "<Node name=\"#lyCost_1\" bottom=\"90\"><Node name=\"#ndIcon\" scale=\"0.3\"/><Text name=\"#lbVal\" left=\"30\"/></Node>");
    layouts.Put("ui/activity/activity_discount.csb", goods);
    Open("activity.uiactivitygreatvalue");
    TakeScreenshot("goods_slots");
    EXPECT_FALSE(Text("lbName").empty());
    EXPECT_EQ(GetQualityByColor(static_cast<engine::Text&>(Find("lbName")).TextColor()), 3);
    EXPECT_FALSE(Text("lbVal").empty());
}

// Layouts can use different names for the parts of a reward's cell, such as "equipStar" instead of "lyStar".
TEST_F(NewLook, RewardCellsShowStarsAndMarks) {
    const auto stars = [](const std::string& row) {
        std::string text = "<Node name=\"#" + row + "\" w=\"66\" h=\"22\" cy=\"-34\">";
        for (const char* number : {"1", "2", "3"})
            text += std::string("<Image name=\"#star_") + number +
                    "\" pic=\"common/star1.png\" w=\"20\" h=\"20\" x=\"" +
                    std::to_string(20 * (number[0] - '1')) + "\"/>";
        return text + "</Node>";
    };
    const std::string cell =
        "<Node w=\"90\" h=\"90\"><Node name=\"#ndIcon\"/><Image name=\"#imgBg\" pic=\"art/slotframe.png\"/>"
        "<Image name=\"#bgAmt\" pic=\"art/dot.png\" bottom=\"0\"/><Text name=\"#lbAmt\" bottom=\"0\"/>"
        "<Text name=\"#lbName\" bottom=\"-30\"/><Image name=\"#getIcon\" pic=\"common/gou.png\" right=\"2\"/>";
    layouts.Put("ui/activity/activity_get_node.csb", cell + stars("equipStar") + "</Node>");
    const script::Table sword = script::Table::New({{"type", 4}, {"param", 1022001}, {"amount", 1}}),
                        gold = script::Table::New({{"type", 1}, {"param", 2}, {"amount", 500}});
    const auto open = [this](const std::string& view, const auto&... arguments) {
        TheEngine().RunScene(New<engine::Scene>("test"));
        Open(view, arguments...);
        Step(1);  // the rewards pop in
    };
    open("activity.uiactivityget", script::Table::List({sword}), 1);
    TakeScreenshot("reward_sword");
    EXPECT_TRUE(Shows("equipStar") && Shows("star_2") && Shows("getIcon"));
    EXPECT_FALSE(Shows("star_3") || Shows("bgAmt"));
    open("activity.uiactivityget", script::Table::List({gold}), 0);
    TakeScreenshot("reward_gold");
    EXPECT_TRUE(Shows("bgAmt"));
    EXPECT_FALSE(Shows("equipStar") || Shows("getIcon"));
    open("activity.uichest", script::Table::New({{"dropList", script::Table::List({sword, gold})}}), true);
    TakeScreenshot("reward_chest");
    EXPECT_TRUE(Shows("starGray_3"));
    EXPECT_FALSE(Shows("starGray_2"));
}

// Elsewhere "new" replaces a hero's portrait and texts by a card. Before a fight it replaces the card by a
// portrait and texts.
TEST_F(NewLook, ShowsTheTeamsBeforeAFight) {
    const auto team = OneRecord<record::team>({.pos = 1});
    const script::Table enemies = script::Table::List({CombatTeams().GetTeamInfoByData(team->dataId())});
    Open("combat.uisingleprepare", enemies);
    EXPECT_TRUE(Find("nodeHero").Find("hero.uiherohead"));
    std::string side = ChangedLayouts::Text("ui/combat/prepare_team.csb");
    side.replace(side.find("name=\"#nodeHero\""), 16, "name=\"#nodeHero\" property=\"new\"");
    side.insert(
        side.rfind("</"),
        "<Text name=\"#heroName\" left=\"8\" top=\"210\"/><Text name=\"#heroLevel\" text=\"Lv.{1}\" left=\"8\" top=\"236\"/>"
        "<Image name=\"#heroQuality_1\" pic=\"art/dot.png\"/><Image name=\"#heroQuality_2\" pic=\"art/dot.png\"/>"
        "<Image name=\"#heroQuality_3\" pic=\"art/dot.png\"/>");
    layouts.Put("ui/combat/prepare_team.csb", side);
    Open("combat.uisingleprepare", enemies);
    TakeScreenshot("prepare_new");
    EXPECT_FALSE(Find("nodeHero").Find("hero.uiherohead"));
    const auto hero = GetRecord<record::hero>(team->heroId());
    const int64_t quality = Heroes().GetHeroTemplate(hero->tmplId()).quality();
    EXPECT_EQ(Text("heroLevel"), "Lv." + std::to_string(hero->level()));
    for (int frame = 1; frame <= 3; ++frame)
        EXPECT_EQ(Shows("heroQuality_" + std::to_string(frame)), quality == frame + 2) << quality;
}

TEST_F(NewLook, ChoosesTheMarkOfAHeroToRecruit) {
    const std::string file = "ui/tavern/tavern_exhibition_detailinfo.csb";
    const int64_t hero = 311, quality = Heroes().GetHeroTemplate(hero).quality();
    std::string marks = "<Node name=\"#nodeSelHero\"/>";
    for (const char* number : {"1", "2", "3"})
        marks += base::Format("<Image name=\"#heroheadbg_%s\" pic=\"art/dot.png\"/>", number);
    layouts.Add(file, marks);
    const auto entries = script::Table::List({script::Table::New({{"idx", 1}, {"tmplId", hero}})});
    layouts.Mark(file, "#nodeSelHero", "new");
    Open("tavern.uitavernexhibitiondetailinfo", entries, 1);
    EXPECT_EQ(Find("heroQuality").Tint(), Color(255, 255, 255));
    for (int frame = 1; frame <= 3; ++frame)
        EXPECT_EQ(Shows("heroheadbg_" + std::to_string(frame)), quality == frame + 2);
    layouts.Unmark(file);
    Open("tavern.uitavernexhibitiondetailinfo", entries, 1);
    EXPECT_EQ(Find("heroQuality").Tint(), GetQualityColor(static_cast<int>(quality)));
}

TEST_F(NewLook, TheResultShowsAHerosQualityAndStars) {
    const auto hero = GetRecord<record::hero>(OneRecord<record::team>({.pos = 1})->heroId());
    const int64_t quality = Heroes().GetHeroTemplate(hero->tmplId()).quality();
    Open("combat.noderesulthero", hero, 50);
    Step(1);
    TakeScreenshot("learned_new");
    EXPECT_EQ(Shows("heroheadbg_" + std::to_string(quality - 2)), quality > 2);
    layouts.Unmark(
        "ui/combat/node_result_hero.csb",
        "<Image name=\"#heroQuality\" pic=\"art/slotframe.png\"/><Text name=\"#labelStar\" top=\"4\"/>");
    Open("combat.noderesulthero", hero, 50);
    Step(1);
    TakeScreenshot("learned_plain");
    EXPECT_EQ(Find("heroQuality").Tint(), GetQualityColor(static_cast<int>(quality)));
    EXPECT_EQ(Text("labelStar"), std::to_string(hero->star()));
}

TEST_F(NewLook, ChoosesGroundsAndStarsOfSoldiers) {
    std::string view = "soldier.uitinysoldier";
    const auto shown = [this, &view](const std::string& name, int most) {
        int number = 0;
        Node& card = Find(view);
        for (int i = 1; i <= most; ++i) number += FindVisibleNode(card, name + std::to_string(i)) != nullptr;
        return number;
    };
    Open("soldier.uisoldierlist");
    ASSERT_TRUE(RunUntil([&] { return Shows(view); }));
    EXPECT_EQ(shown("cardBg_", 3), 1);
    EXPECT_EQ(shown("nodeStar_", 10), 5) << "five places for stars are shown, also the empty ones";
    layouts.Unmark("ui/soldier/solider_list_node.csb");
    Open("soldier.uisoldierlist");
    ASSERT_TRUE(RunUntil([&] { return Shows(view); }));
    TakeScreenshot("soldiers_plain");
    EXPECT_EQ(shown("cardBg_", 3), 3);
    const script::Value first = dynamic_cast<ListView&>(*Find("lySoldierList").Children().front()).Rows()[0];
    EXPECT_EQ(shown("nodeStar_", 10), first["star"].Int());

    layouts.Restore();
    view = "worldmap.ui.uimapjoinnode";
    const auto follow = [this] {
        Open("worldmap.ui.uimapjoin", ReadViewArguments("{{type=3,param=1201,amount=30}}").at(0));
    };
    follow();
    TakeScreenshot("followers_new");
    EXPECT_EQ(shown("cardBg_", 3), 1);
    layouts.Unmark("ui/worldmap/map_join_node.csb");
    follow();
    EXPECT_EQ(shown("cardBg_", 3), 3);
}

// The best heroes have another clipping shape, and cards are reused.
TEST_F(NewLook, PortraitsAreClipped) {
    layouts.Mark("ui/troops/troops_hero_node.csb", "#heroIcon", "new");
    const auto head = AddHeroHead(Scene());
    const auto isCut = [&](int64_t tmplId) {
        head->Update(script::Table::New({{"tmplId", tmplId}, {"level", 1}, {"star", 0}}));
        Step(0.2);
        TakeScreenshot("head_" + std::to_string(tmplId));
        const auto clip =
            std::dynamic_pointer_cast<ClippingNode>(FindVisibleNode(*head, "heroIcon")->Children().back());
        return clip && clip->IsShown() && !clip->Children().empty();
    };
    for (int64_t hero : {513, 411, 514, 311}) EXPECT_TRUE(isCut(hero)) << hero;
}

// Another server's tables may have heroes and soldiers without a picture.
TEST_F(NewLook, AMissingPortraitIsReplacedByAHelmet) {
    const std::string folder = base::TheFiles().WritablePath() + "newcomer";
    base::Files::WritePath(
        folder + "/config/heros/998.lua",
        R"({id=998,tmplId=998,name="新来的",icon=998,resid=998,quality=3,type=1,talent={},skills={}})");
    base::TheFiles().AddSearchPath(folder, true);
    const auto head = AddHeroHead(Scene(), 2);
    head->SetPosition(500, 300);
    head->Update(script::Table::New({{"tmplId", 998}, {"level", 1}, {"star", 0}}));
    Step(0.2);
    TakeScreenshot("newcomer");
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"can't find picture icon/head/998.png"});
}

TEST_F(NewLook, EachEventPageMayHaveItsOwnNode) {
    layouts.Add("ui/activity/activity_main.csb", "<Node name=\"#nodecard\"/>");
    Open("activity.uiactivitymain", "card");
    EXPECT_TRUE(Find("nodecard").Find("activity.uiactivitycard"));
}

TEST_F(NewLook, ListsNeedNoAreaOfTheirOwn) {
    const auto rename = [this](const std::string& layout, const std::string& area) {
        std::string text = ChangedLayouts::Text(layout);
        const size_t at = text.find(area);
        ASSERT_NE(at, std::string::npos);
        layouts.Put(layout, text.replace(at, area.size(), "#other"));
    };
    rename("ui/troops/troops_wall.csb", "#lyPlaces");
    Open("team.uiwallpage");
    Step(0.5);
    TakeScreenshot("wall_elsewhere");
    EXPECT_TRUE(Shows("team.uiwallnode"));
    rename("ui/soldier/solider_list.csb", "#lySoldierList");
    Open("soldier.uisoldierlist");
    Step(0.5);
    TakeScreenshot("soldiers_elsewhere");
    EXPECT_TRUE(Shows("soldier.uitinysoldier"));
    rename("ui/worldmap/map_exploremap.csb", "#ndMap");
    Open("worldmap.uiexplore");
    Step(0.5);
    TakeScreenshot("explore_elsewhere");
    EXPECT_GT(Find("lyMap").Children().back()->Children().size(), 3u);
    rename("ui/troops/troops_create.csb", "#lyHeroList");
    Open("team.uiteamcreate", nullptr, 3);
    Step(0.5);
    TakeScreenshot("leader_elsewhere");
    EXPECT_TRUE(Shows("team.uiteamcreatenode"));
}

// Buttons that are placed relative to an edge keep away from the cutout by themselves.
TEST_F(NewLook, ButtonsWithFixedPlacesAvoidACutout) {
    constexpr float covered = 75;
    layouts.Put("ui/city/city_main_ui.csb",
                R"(<Node w="1136" h="640"><Button name="#btMail"/><Node name="#btnMailBG" x="30" y="300"/>
                   <Node name="#btnRankBG" left="30" y="200" w="60" h="60"/><Button name="#btnAbyss" x="1100" y="300"/></Node>)");
    const auto place = [this](const char* name) {
        AppStatic->ClearConstView();
        Open("city.uicitymainui");
        return Find(name).ToWorld({}).x;
    };
    const float left = place("btnMailBG"), ruled = place("btnRankBG"), right = place("btnAbyss");
    const float before = std::exchange(TheDevice().cutout, covered);
    EXPECT_EQ(place("btnMailBG") - left, covered);
    EXPECT_EQ(place("btnRankBG") - ruled, covered);
    EXPECT_EQ(right - place("btnAbyss"), covered);
    TheDevice().cutout = before;
    TakeErrors();
}

TEST_F(NewLook, RewardsWithoutASizeStandSideBySide) {
    layouts.Put(
        "ui/barrack/barrack_result_node.csb",
        R"(<Node><Panel w="110" h="140"><Node name="#nodeIcon"/><Text name="#labelName"/></Panel></Node>)");
    AppStatic->MakeView(
        "barrack.barrackdrawresult",
        ReadViewArguments("{{type=4,param=3103,amount=1},{type=1,param=2,amount=300}} 1 1 200 50"));
    Step(3);
    const auto& results = Find("nodeResult").Children();
    ASSERT_EQ(results.size(), 2U);
    EXPECT_NEAR(results[1]->Position().x - results[0]->Position().x, 110, 1);
    TakeErrors();
}
