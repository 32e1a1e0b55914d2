// Layouts by other artists, which show heroes and troops with other nodes than the default layouts.
#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/models/guide/guideplaces.h"
#include "config/heroes.h"
#include "designer/designersworld.h"
#include "devserver/economy.h"
#include "engine/richtext.h"
#include "record/army.h"
#include "record/city.h"
#include "record/world.h"
#include "row/modes.h"
#include "row/player.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/buildingmanager.h"
#include "support/screentexts.h"
#include "tools/viewexamples.h"

using DesignersArtists = DesignersWorld;

TEST_F(DesignersArtists, HeroesAndTroopsUseThePartsOfTheLayout) {
    const auto text = [](engine::Node& in, const char* name) {
        auto* shown = dynamic_cast<engine::Text*>(FindVisibleNode(in, name).get());
        return shown ? shown->GetText() : "none";
    };
    const auto team = OneRecord<record::team>({.pos = 1});
    const auto hero = GetRecord<record::hero>(team->heroId());
    const std::string name = Heroes().GetHeroTemplate(hero->tmplId()).name(),
                      level = "Lv." + std::to_string(hero->level());
    Open("war.uiwardispatchteam", 101, 1);
    Step(0.5);
    TakeScreenshot("artists_dispatch");
    engine::Node& row = Find("war.uiwardispatchteamnode");
    EXPECT_EQ(text(row, "heroName"), name);
    EXPECT_EQ(text(row, "heroLevel"), level);
    EXPECT_FALSE(FindVisibleNode(row, "heroGou"));
    const auto troop = OneRecord<record::teamsoldier>({.teamId = team->dataId(), .pos = 1});
    EXPECT_EQ(text(row, "lbAmt"), std::to_string(troop->amount()));
    EXPECT_FALSE(IsGray(*FindVisibleNode(row, "lbAmt")));
    World().FindOrThrow<record::teamsoldier>({.teamId = team->dataId(), .pos = 1}).Set({.amount = 0});
    SyncWorld();
    Open("war.uiwardispatchteam", 101, 1);
    Step(0.5);
    TakeScreenshot("artists_empty");
    EXPECT_EQ(text(Find("war.uiwardispatchteamnode"), "lbAmt"), "0");
    EXPECT_TRUE(IsGray(*FindVisibleNode(Find("war.uiwardispatchteamnode"), "lbAmt")));

    const ViewArgs teams = ReadViewArguments(
        "{countryId=1,name=\"A\",level=30} {{heroTmplId=111,heroStar=2,heroLevel=7,visitteamsoldier={{tmplId=1101,level=5,star=1,amount=300,pos=1}}}} visit");
    const auto hint =
        std::dynamic_pointer_cast<HintBase>(AppStatic->MakeView("campaignmap.hintplayerteam", teams));
    hint->ShowHint({400, 320});
    Step(0.5);
    TakeScreenshot("artists_hint");
    EXPECT_EQ(text(*hint, "heroLevel"), "Lv.7");
    EXPECT_EQ(text(*hint, "labelAmount"), "300");

    Open("tavern.uitavernexhibitiondetailinfo", ReadViewArguments("{{idx=1,tmplId=311}}").at(0), 1);
    Step(0.3);
    EXPECT_FALSE(text(Find("ndRandTalent"), "skName").empty());
    EXPECT_NE(text(Find("ndRandTalent"), "skName"), "none");
}

TEST_F(DesignersArtists, MarksOfTeamsMayLieAnywhere) {
    World().FindOrThrow<record::team>({.pos = 2}).Set({.status = TEAM_STATUS_GATHER});
    SyncWorld();
    Open("war.uiwardispatchteam", 101, 1);
    Step(0.5);
    TakeScreenshot("artists_marks");
    const engine::Rect plate = Find("ndNotSel").WorldBox(),
                       reason = Find("ndNotSel").Parent()->Find("lbGrayDesc")->WorldBox();
    EXPECT_NEAR(plate.x + plate.width / 2, reason.x + reason.width / 2, 1);
    EXPECT_NEAR(plate.y + plate.height / 2, reason.y + reason.height / 2, 1);
    EXPECT_GT(plate.width, reason.width);
    engine::Node& first = Find("war.uiwardispatchteamnode");
    EXPECT_TRUE(FindVisibleNode(first, "ndSel"));
    Tap(first);
    EXPECT_FALSE(FindVisibleNode(first, "ndSel"));
}

TEST_F(DesignersArtists, NumbersAndTitlesMayHaveSeparateTexts) {
    const auto team = OneRecord<record::team>({.pos = 1});
    const auto hero = GetRecord<record::hero>(team->heroId());
    Open("team.uiteamcreate", team, 1);
    Step(0.3);
    TakeScreenshot("artists_leader");
    EXPECT_EQ(Text("heroName"), Heroes().GetHeroTemplate(hero->tmplId()).name());
    EXPECT_EQ(Text("attrVal"), std::to_string(Teams().SlotCapacity(team)));
    EXPECT_FALSE(Shows("team.herodetails")) << "no separate page when the layout shows the leader itself";
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("lbActMaxPt"); }));
    EXPECT_TRUE(Text("lbActMaxPt").starts_with("of ")) << Text("lbActMaxPt");
    EXPECT_EQ(Text("lbActPt").find('/'), std::string::npos);
    EXPECT_FALSE(Find("ndPlayerLevel").Children().empty());
    TakeScreenshot("artists_map");
}

TEST_F(DesignersArtists, PositionsAndPicturesFollowTheLayout) {
    Open("task.uitask");
    Step(0.3);
    const auto topOf = [&](int row) { return FindRowIn(Find("nodeTaskList"), row).WorldBox().y; };
    EXPECT_EQ(topOf(1) - topOf(2), 130);
    TapAt(Find("ndCpItem_1").ToWorld({30, 10}));
    EXPECT_TRUE(RunUntil([&] { return Shows("hint.hintcost"); }));
    CloseAllSecondaryViews();

    Open("liveness.uiliveness");
    const float high = Find("btTab_1").Find("imgTitle")->Position().y,
                low = Find("btTab_2").Find("imgTitle")->Position().y;
    EXPECT_EQ(high - low, 5);
    TakeScreenshot("artists_chests");
    EXPECT_NEAR(Find("liveness.uilivenessbonus").WorldBox().x, Find("ndTabView").WorldBox().x, 30);
    const auto picture = [&](const char* mark) {
        return dynamic_cast<engine::Image&>(*Find(mark).Find("imgBonus")).PictureName();
    };
    EXPECT_EQ(picture("lyLivKey_1"), "mainmenu/baoxiang_1.png");
    EXPECT_EQ(picture("lyLivKey_6"), "mainmenu/baoxiang_3.png") << "the last chest has a picture of its own";
    Tap("btTab_2");
    EXPECT_EQ(Find("btTab_1").Find("imgTitle")->Position().y, low);
    CloseAllSecondaryViews();

    Open("raid.uidispatch", OneRecord<record::raidtarget>()->dataId());
    Step(0.3);
    TakeScreenshot("artists_raid");
    Tap("btnDispatch");
    EXPECT_TRUE(RunUntil([] { return ShowsText("已进入休战期，无法作战"); }))
        << "the server reads the request and answers that there is a truce";
}

TEST_F(DesignersArtists, TheNextTokensTimeShowsEvenWithAllTokens) {
    constexpr int64_t token = 9;
    dev::FindOrAdd<row::actPoint>(World(), {.currencyType = token}).Set({.freshTime = ServerTime() - 5});
    World().FindOrThrow<record::player>().Set({.token = 999});
    SyncWorld();
    Open("worldmap.ui.uimapcollection");
    Step(0.5);
    TakeScreenshot("artists_tokens");
    EXPECT_TRUE(Shows("lyGatherCdTime"));
    EXPECT_NE(Find("lyGatherCdTime").Find<engine::Text>("lbGatherCdTime")->GetText(), "00:00:00");
}

TEST_F(DesignersArtists, TheArenaShowsItsBuffsOnTheirPlaces) {
    dev::FindOrAdd<row::lsarenaplayer>(World(), {.arenaTmplId = 1}).Set({.score = 1180});
    SyncWorld();
    Open("arena.arenascene");
    ASSERT_TRUE(RunUntil([&] { return Shows("ndTopPlayer_3"); }));
    TakeScreenshot("artists_arena");
    EXPECT_EQ(Find("ndTopPlayer_1").Find<engine::Text>("lbName")->GetText(), "nobody yet");
    Tap("fightBuff_2");
    EXPECT_FALSE(dynamic_cast<engine::RichText&>(Find("lbBuffEffect")).Parts().empty());
    EXPECT_FALSE(Find("fightBuff_2").Children().empty());
}

TEST_F(DesignersArtists, RowsFitTheirListsWithAnyOrigin) {
    Open("arena.uiarenarank");
    Tap("btTab_3");
    Step(0.3);
    TakeScreenshot("artists_cells");
    EXPECT_NEAR(Find("selRankbg").WorldBox().x, Find("rewardlist").WorldBox().x, 5);
    CloseAllSecondaryViews();
    Open("task.uitask");
    Step(0.3);
    EXPECT_NEAR(Find("panelAll").WorldBox().x, Find("nodeTaskList").WorldBox().x, 10);
    CloseAllSecondaryViews();
    Open("team.uiteam");
    Step(0.3);
    TakeScreenshot("artists_teams");
    const auto middle = [&](const char* name) {
        return Find(name).WorldBox().x + Find(name).WorldBox().width / 2;
    };
    EXPECT_NEAR(middle("team.uiteampage"), middle("nodePage"), 5) << "the page is centred in its panel";
}

TEST_F(DesignersArtists, AnimatedNodesMayHaveAnyName) {
    Open("worldmap.uimapname", "x");
    Step(1);
    EXPECT_TRUE(Shows("worldmap.uimapname"));
    Step(3);
    EXPECT_FALSE(Shows("worldmap.uimapname"));

    constexpr int64_t soon = 100;
    World().FindOrThrow<record::player>().Set({.worker = 1});
    for (auto* building : World().All<record::homebuilding>())
        building->Set({.upgradeTime = ServerTime() + soon});
    SyncWorld();
    Open("city.uicitymainui");
    ASSERT_TRUE(RunUntil([&] { return Shows("homeWorkFree"); }));
    Step(0.3);
    EXPECT_GT(Find("btTask").Rotation(), 0);
}

TEST_F(DesignersArtists, ACampShowsItsTentToItsOwner) {
    constexpr int64_t camp = 1070001;
    const auto shows = [&](int64_t status) {
        World().DeleteAll<record::building>();
        World().Add<record::building>({.tmplId = camp, .status = status});
        SyncWorld();
        EXPECT_TRUE(RunUntil([&] { return Buildings().IsBuildingOccupied(camp) == (status != 0); }));
        AppStatic->createViewAs<HintBase>("worldmap.ui.hintbootcamp", camp)->ShowHint({400, 320});
        Step(0.5);
        return Shows("campTent");
    };
    EXPECT_FALSE(shows(0));
    EXPECT_TRUE(shows(1));
}

// This hermit's building runs an extra step before it is taken. The visit works all the same.
TEST_F(DesignersArtists, AHermitWithAnExtraStepCanBeVisited) {
    constexpr int64_t hermit = 1091001;
    World().DeleteAll<record::building>({.tmplId = hermit});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return !Buildings().IsBuildingOccupied(hermit); }));
    AppStatic->createViewAs<HintBase>("worldmap.ui.hintplot", hermit)->ShowHint({400, 320});
    Step(0.5);
    Tap("btnOccupy");
    EXPECT_TRUE(RunUntil([&] { return Buildings().IsBuildingOccupied(hermit); }));
}
