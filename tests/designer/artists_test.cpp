// Layouts whose artists show a hero and his troops by parts of their own.
#include "app/controls/hintbase.h"
#include "app/models/guide/guideplaces.h"
#include "designer/designersworld.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "tools/viewexamples.h"

using DesignersArtists = DesignersWorld;

TEST_F(DesignersArtists, HeroesAndTroopsShowWhereTheirPartsStand) {
    const auto text = [](engine::Node& in, const char* name) {
        auto* shown = dynamic_cast<engine::Text*>(FindShown(in, name).get());
        return shown ? shown->GetText() : "none";
    };
    const RecordPtr team = OneRecord("team", {{"pos", 1}}), hero = GetRecord("hero", team->Int("heroId"));
    const std::string name = Heroes().GetHeroTemplate(hero->Int("tmplId")).Text("name"),
                      level = "Lv." + std::to_string(hero->Int("level"));
    Open("war.uiwardispatchteam", 101, 1);
    Step(0.5);
    Shot("artists_dispatch");
    engine::Node& row = Find("war.uiwardispatchteamnode");
    EXPECT_EQ(text(row, "heroName"), name);
    EXPECT_EQ(text(row, "heroLevel"), level);
    EXPECT_FALSE(FindShown(row, "heroGou"));
    const RecordPtr troop = OneRecord("teamsoldier", {{"teamId", team->dataId()}, {"pos", 1}});
    EXPECT_EQ(text(row, "lbAmt"), std::to_string(troop->Int("amount")));

    const ViewArgs teams = ReadViewArguments(
        "{countryId=1,name=\"A\",level=30} {{heroTmplId=111,heroStar=2,heroLevel=7,visitteamsoldier={{tmplId=1101,level=5,star=1,amount=300,pos=1}}}} visit");
    const auto hint =
        std::dynamic_pointer_cast<HintBase>(AppStatic->MakeView("campaignmap.hintplayerteam", teams));
    hint->ShowHint({400, 320});
    Step(0.5);
    Shot("artists_hint");
    EXPECT_EQ(text(*hint, "heroLevel"), "Lv.7");
    EXPECT_EQ(text(*hint, "labelAmount"), "300");

    Open("tavern.uitavernexhibitiondetailinfo", ReadViewArguments("{{idx=1,tmplId=311}}").at(0), 1);
    Step(0.3);
    EXPECT_FALSE(text(Find("ndRandTalent"), "skName").empty());
    EXPECT_NE(text(Find("ndRandTalent"), "skName"), "none");
}

TEST_F(DesignersArtists, NumbersAndTitlesStandInTheirOwnTexts) {
    Open("team.uiteamcreate", OneRecord("team", {{"pos", 1}}), 1);
    Step(0.3);
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(Until([&] { return Shows("lbActMaxPt"); }));
    EXPECT_TRUE(Text("lbActMaxPt").starts_with("of ")) << Text("lbActMaxPt");
    EXPECT_EQ(Text("lbActPt").find('/'), std::string::npos);
    EXPECT_FALSE(Find("ndPlayerLevel").Children().empty());
    Shot("artists_map");
}
