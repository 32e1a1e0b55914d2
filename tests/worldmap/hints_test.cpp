// Tests the hints of the world map's buildings, and the panels behind them.
#include "app/controls/hintbase.h"
#include "app/controls/messagedelegate.h"
#include "app/models/combat/combatmanager.h"
#include "base/files.h"
#include "config/lands.h"
#include "message/lands.h"
#include "native/tags/army.h"
#include "native/tags/lands.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/economy/currencytypes.h"
#include "rules/tasks/openfuncs.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/gathering.h"
#include "support/firstland.h"
#include "support/screentexts.h"

namespace {

constexpr int64_t field = 1020001, camp = 1070001, school = 1080001, outpost = 1051001, circle = 1030001,
                  den = 1060001;

struct BuildingHints : FirstLand {
    void Hold(int64_t building) {
        World().Add<record::building>({.tmplId = building, .status = 1});
        SyncWorld();
        ASSERT_TRUE(RunUntil([&] { return Buildings().IsBuildingOccupied(building); }));
    }
    void Hint(const std::string& view, int64_t building) {
        HintBase::CloseHint();
        Step(0.5);
        AppStatic->createViewAs<HintBase>("worldmap.ui." + view, building)->ShowHint({400, 320});
        Step(0.5);
    }
};

}  // namespace

TEST_F(BuildingHints, ShowTheGuardsOfABuilding) {
    Hint("hintoutpost", outpost);
    EXPECT_TRUE(Shows("nodeEnemyInfo"));
    EXPECT_FALSE(Shows("nodeOccupy") || Shows("btnVisit") || Shows("btnGo"));
    Hint("hintattrschool", school);
    EXPECT_FALSE(Shows("nodeEnemyInfo") || Shows("ndLearned"));
    Tap("btnCombat");  // the school has no guards, so it is taken at once
    EXPECT_TRUE(RunUntil([] { return Buildings().IsBuildingOccupied(school); }));
    EXPECT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.hintattrschool"); }));
}

TEST_F(BuildingHints, AnUnreachableCitySaysWhy) {
    constexpr int64_t castle = 1010001;
    Hint("hintcity", castle);
    EXPECT_TRUE(Shows("btnEnter"));
    const auto shown = std::exchange(FuncShownCheck(), [](int64_t) { return false; });
    Hint("hintcity", castle);
    EXPECT_FALSE(Shows("btnEnter"));
    EXPECT_NE(Text("labelDesc").find("两座据点"), std::string::npos);
    Open("worldmap.ui.uimapresource");
    Step(0.5);
    Tap("btnEnterCity");
    Step(0.5);
    FuncShownCheck() = shown;
    EXPECT_TRUE(ShowsText("需要完成进入城堡任务"));
}

TEST_F(BuildingHints, ARefusedRequestCanBeRepeated) {
    struct {
        const char* hint;
        int64_t building;
        int request;
        const char* follows;
        bool stays;
    } cases[] = {{"hintattrschool", school, MSG_TAG::Building_Occupy, "worldmap.ui.uiattrschool", false},
                 {"hintoutpost", outpost, MSG_TAG::Building_Occupy, "btnChangeHero", false},
                 {"hintmonster", den, MSG_TAG::Map_Monster, "btnChangeHero", true}};
    for (const auto& [hint, building, request, follows, stays] : cases) {
        Hint(hint, building);
        server.RefuseNext(request, "稍后再试");
        const int asked = server.requests[request];
        Tap("btnCombat");
        ASSERT_TRUE(RunUntil([&] { return server.requests[request] > asked; }));
        Step(1);
        EXPECT_FALSE(Shows(follows) || Buildings().IsBuildingOccupied(building));
        EXPECT_EQ(Shows("btnCombat"), stays) << hint;
        if (!stays) Hint(hint, building);
        Tap("btnCombat");
        EXPECT_TRUE(RunUntil([&] { return Shows(follows) || Buildings().IsBuildingOccupied(building); }))
            << hint;
        Step(0.5);
        const int ended = server.requests[MSG_TAG::Combat_End];
        const bool fights = Shows("btnChangeHero");
        if (Shows("btnClose")) Tap("btnClose");
        Step(0.5);
        if (fights) {  // closing the preparation has given up the fight
            EXPECT_EQ(server.requests[MSG_TAG::Combat_End], ended + 1) << hint;
            EXPECT_FALSE(Combats().field) << hint;
        }
    }
}

TEST_F(BuildingHints, ARefusedStartStaysOnTheMap) {
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene"); }));
    Step(3);
    const engine::Node* map = &Find("worldmap.mapscene");
    Hint("hintoutpost", outpost);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
    Step(0.5);
    server.RefuseNext(MSG_TAG::Combat_TeamInfo, "稍后再试");
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::Combat_TeamInfo] > 0; }));
    Step(1);
    *Combats().wasBeaten = true;
    Tap("btnClose");
    Step(3);
    EXPECT_EQ(&Find("worldmap.mapscene"), map);
    EXPECT_TRUE(*Combats().wasBeaten) << "the defeat in the last fight stays noted";
    *Combats().wasBeaten = false;
}

TEST_F(BuildingHints, AnEmptyCampShowsWhenSoldiersCome) {
    Hold(camp);
    World().Add<record::bootcamp>(
        {.buildId = camp, .amount = 0, .freshTime = server.FirstLord()->Now() - 60});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::bootcamp>({.buildId = camp}) != nullptr; }));
    Hint("hintbootcamp", camp);
    EXPECT_TRUE(Shows("nodeOccupy"));
    EXPECT_EQ(Text("lbTime").substr(0, 4), "23:5");
    TakeScreenshot("hint_bootcamp");
}

TEST_F(BuildingHints, ACampSellsAllItsSoldiers) {
    World().FindOrThrow<record::player>().Set({.coin = 100000});
    Hold(camp);
    World().Add<record::bootcamp>({.buildId = camp, .amount = 7, .freshTime = server.FirstLord()->Now()});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::bootcamp>({.buildId = camp}) != nullptr; }));
    Hint("hintbootcamp", camp);
    Tap("btnVisit");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uibootcamp"); }));
    Step(0.5);
    TakeScreenshot("camp");
    EXPECT_EQ(Text("labelAmount"), "7/7");
    Tap("btnTrain");
    ASSERT_TRUE(RunUntil([&] { return Shows("nodeEmpty"); }));
    EXPECT_EQ(World().FindOrThrow<record::player>().coin(), 100000 - 7 * 7);
    Step(1.5);
    TakeScreenshot("camp_empty");
}

TEST_F(BuildingHints, ACampKeepsTheChosenAmountWhileItsOfferStays) {
    World().FindOrThrow<record::player>().Set({.coin = 100000});
    World().Add<record::bootcamp>({.buildId = camp, .amount = 7, .freshTime = server.FirstLord()->Now()});
    SyncWorld();
    Open("worldmap.uibootcamp", Buildings().GetBuildingTmpl(camp), Scene().Self());
    Step(1);
    Tap("button_minus");
    EXPECT_EQ(Text("label_remain"), "6/7");
    World().FindOrThrow<record::player>().Set({.iron = 777});
    SyncWorld();
    EXPECT_EQ(Text("label_remain"), "6/7");
    World().FindOrThrow<record::bootcamp>().Set({.amount = 5});
    SyncWorld();
    EXPECT_EQ(Text("label_remain"), "5/5");
}

TEST_F(BuildingHints, ASchoolCanOnlyBeUsedOnce) {
    Hold(school);
    Hint("hintattrschool", school);
    Tap("btnVisit");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uiattrschool"); }));
    Step(0.5);
    TakeScreenshot("school");
    Tap("btLearn");
    ASSERT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.uiattrschool"); }));
    Hint("hintattrschool", school);
    EXPECT_TRUE(Shows("ndLearned"));
    EXPECT_FALSE(Shows("btnVisit"));
}

TEST_F(BuildingHints, AHeldFieldShowsItsYieldAndPause) {
    constexpr int coin = 2;
    const double before = GatheringYield(coin);
    Hold(field);
    World().Add<record::respoint>({.buildId = field, .freshTime = server.FirstLord()->Now()});
    World().FindOrThrow<record::player>().Set({.gatherCdTime = server.FirstLord()->Now() + 8});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::respoint>({.buildId = field}) != nullptr; }));
    EXPECT_GE(GatheringYield(coin), before + 60 * 18);  // 60 in ten minutes, for three hours
    Hint("hintrespoint", field);
    EXPECT_EQ(Text("lbAmount"), "360");
    EXPECT_TRUE(Shows("ndGatherCd"));
    TakeScreenshot("hint_respoint");
    EXPECT_TRUE(RunUntil([&] { return !Shows("ndGatherCd"); }, 20));

    Tap("btnVisit");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uiheroselect"); }));
    Step(0.5);
    EXPECT_EQ(Text("lbYield"), "360");
    TakeScreenshot("field");
    const engine::Rect picture = Find("ndBuildIcon").WorldBox();
    const engine::Vec2 middle = Find("ndBuildIcon").ToWorld({});
    EXPECT_NEAR(picture.x + picture.width / 2, middle.x, 3);
    EXPECT_NEAR(picture.y + picture.height / 2, middle.y, 3);
    Tap("hintToken");
    Step(0.5);
    EXPECT_TRUE(Shows("base.view.uihintstring"));
    HintBase::CloseHint();
    Step(0.5);
    Tap("btnClose");
    EXPECT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.uiheroselect"); }));
}

TEST_F(BuildingHints, AnActivatedCircleShowsItsTargets) {
    Hint("hinttransfer", circle);
    EXPECT_FALSE(Shows("btnTransfer"));
    Tap("btnActive");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uitransfer"); }));
    Step(0.5);
    EXPECT_TRUE(Shows("sprSelf"));
    TakeScreenshot("circles");
    Tap("worldmap.ui.nodetransfer");
    Step(0.1);
    EXPECT_TRUE(Shows("worldmap.ui.uitransfer"));  // nothing happens: the player is at this circle already
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.uitransfer"); }));
}

TEST_F(BuildingHints, AMonsterHasADailyLimitOfFights) {
    Hint("hintmonster", den);
    EXPECT_TRUE(Shows("lbFirstBlood") && Shows("nodeEnemyInfo"));
    TakeScreenshot("monster");
    World().Add<record::mapMonster>({.tmplId = den, .isCanSaoDang = 1});
    World().Add<record::mapMonsterLimit>(
        {.tmplId = 300, .deadCount = 5, .refreshTime = server.FirstLord()->Now()});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::mapMonsterLimit>() != nullptr; }));
    Hint("hintmonster", den);
    EXPECT_FALSE(Shows("lbFirstBlood") || Shows("lbSaodang"));
    Tap("btnCombat");
    Tap("btSaodang");
    Step(0.5);
    EXPECT_TRUE(Shows("worldmap.ui.hintmonster"));
    TakeScreenshot("monster_tired");
}

TEST_F(BuildingHints, GatheringGivesACurrencyAndThenHasACooldown) {
    Hold(field);
    World().Add<record::respoint>({.buildId = field, .freshTime = server.FirstLord()->Now()});
    World().FindOrThrow<record::player>().Set({.iron = 0});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::respoint>({.buildId = field}) != nullptr; }));
    Open("worldmap.ui.uimapcollection", 2);
    Step(0.5);
    TakeScreenshot("gathering");
    EXPECT_FALSE(Shows("nddAccel"));
    Tap("btget_4");  // iron
    ASSERT_TRUE(RunUntil([&] { return Shows("nddAccel"); }));
    EXPECT_EQ(World().FindOrThrow<record::player>().iron(), GatheringYield(CURRENCY_TYPE::Iron));
    Step(1.5);
    TakeScreenshot("gathering_rests");
    EXPECT_EQ(Text("lbcost"), "5");  // one piece of gold for each minute
    Tap("btAccel");
    EXPECT_TRUE(RunUntil([&] { return !Shows("nddAccel"); }));

    const auto rest = [&] {
        auto& player = World().FindOrThrow<record::player>();
        player.Set({.gatherCdTime = 0, .token = 100});
        SyncWorld();
        TellServer(request::Building_CurrencyGather{.currency = CURRENCY_TYPE::Coin});
        RunUntil([&] { return player.gatherCdTime() > 0; });
        return player.gatherCdTime() - server.FirstLord()->Now();
    };
    const int64_t first = rest();
    for (int times = 0; times < 3; ++times) rest();
    EXPECT_GT(rest(), first + 60) << "the pause grows with the number of gatherings on a day";
    server.realm.timeOffset += 86400;
    server.realm.Advance();
    EXPECT_NEAR(static_cast<double>(rest()), static_cast<double>(first), 2);
}

TEST_F(BuildingHints, FieldsAreGivenUpAndTakenAgain) {
    Hold(field);
    World().Add<record::respoint>({.buildId = field, .freshTime = server.FirstLord()->Now()});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::respoint>({.buildId = field}) != nullptr; }));
    Open("worldmap.ui.uimapresource");
    Step(0.5);
    TakeScreenshot("fields");
    for (int times = 0; times < 3; ++times) {
        Tap("btnGiveup");
        ASSERT_TRUE(RunUntil([&] { return Shows("btnGet"); }));
        Tap("btnGet");
        ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
    }
    Tap("btnGiveup");  // the daily limit is reached
    Step(0.5);
    TakeScreenshot("fields_kept");
    EXPECT_TRUE(Shows("btnGiveup"));
}

TEST_F(BuildingHints, AFieldThatMovedUnderTheFingerIsntGivenUp) {
    constexpr int64_t nextLand = 1000000;
    for (int64_t id : {field, field + nextLand, field + 2 * nextLand, field + 3 * nextLand}) {
        World().Add<record::respoint>({.buildId = id, .freshTime = server.FirstLord()->Now()});
        Hold(id);
    }
    Open("worldmap.ui.uimapresource");
    Step(1);
    const auto button = [this](int row) {
        return FindWidgetIn(FindRowIn(Find("scrollViewTab"), row), "btnGiveup")->ToWorld({20, 20});
    };
    const engine::Vec2 first = button(1), third = button(3);
    const auto tap = [](engine::Vec2 place) {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
    };
    server.DelayReply(MSG_TAG::Building_GiveUpOccupy, 1);
    tap(first);
    ASSERT_TRUE(RunUntil([] { return !Buildings().IsBuildingOccupied(field + 3 * nextLand); }));
    tap(third);
    Step(2);
    EXPECT_EQ(server.requests[MSG_TAG::Building_GiveUpOccupy], 1)
        << "a tap doesn't give up a field that has just moved under the finger";
    tap(third);
    EXPECT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::Building_GiveUpOccupy] == 2; }));
}

TEST_F(BuildingHints, AWonOutpostWithoutABarrierOpensNoPage) {
    World().FindOrThrow<record::building>({.tmplId = outpost}).Set({.status = 1});
    SyncWorld();
    Hint("hintoutpost", outpost);
    Tap("btnVisit");
    Step(0.5);
    EXPECT_FALSE(Shows("worldmap.ui.hintoutpost") || Shows("worldmap.ui.uioutpost"));
}

TEST_F(BuildingHints, ARewardMayBeARange) {
    constexpr int64_t lair = 1060099;  // from a game server's tables
    const std::string folder = base::TheFiles().WritablePath();
    base::Files::WritePath(folder + "config/worldmap/building/1060099.lua",
                           R"({id=1060099,buildingtype="monster",name="巢穴",monsterId=12061,param=0,
                               dropList={{type=4,param=195,amount=2,randamount=3}}})");
    base::TheFiles().AddSearchPath(folder, true);
    Hint("hintmonster", lair);
    TakeScreenshot("monster_range");
    EXPECT_TRUE(ShowsText("2 ~ 5"));
}

TEST_F(BuildingHints, AWonOutpostMayCostMoneyToOpenItsWay) {
    constexpr int64_t barricade = 1051099;  // from a game server's tables; the game's own lands have none
    const std::string folder = base::TheFiles().WritablePath(), tables = folder + "config/worldmap/";
    base::Files::WritePath(tables + "building/1051099.lua",
                           R"({id=1051099,buildingtype="outpost",name="路障",param=7})");
    base::Files::WritePath(tables + "outpost/7.lua",
                           R"({cost={{type=1,param=2,value=3000}},openDesc="路障",btnDesc="清理"})");
    base::TheFiles().AddSearchPath(folder, true);
    World().FindOrThrow<record::player>().Set({.coin = 2999});
    Hold(barricade);
    Hint("hintoutpost", barricade);
    Tap("btnVisit");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uioutpost"); }));
    Step(0.5);
    TakeScreenshot("outpost_price");
    Tap("btnOpen");
    Step(0.5);
    EXPECT_TRUE(Shows("worldmap.ui.uioutpost"));
    EXPECT_FALSE(Buildings().IsBuildingOpened(barricade));
    World().FindOrThrow<record::player>().Set({.coin = 3500});
    SyncWorld();
    Step(2);
    if (Shows("base.view.uialertlackofmoney")) Tap("btnClose");
    Step(1);
    server.RefuseNext(MSG_TAG::Building_OutpostOpen, "稍后再试");
    Tap("btnOpen");
    ASSERT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.uioutpost"); }));
    Hint("hintoutpost", barricade);
    Tap("btnVisit");
    Step(0.5);
    Tap("btnOpen");
    EXPECT_TRUE(RunUntil([&] { return Buildings().IsBuildingOpened(barricade); }));
    EXPECT_EQ(World().FindOrThrow<record::player>().coin(), 500);
}

TEST_F(BuildingHints, AHermitTellsAStoryAndSendsPupils) {
    constexpr int64_t hermit = 1091001;
    Hint("hintplot", hermit);
    Tap("btnOccupy");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uimapjoin"); }));
    Step(1);
    TakeScreenshot("pupils");
    EXPECT_TRUE(RunUntil([&] { return Buildings().IsBuildingOccupied(hermit); }));
    Tap("btnClose");
    Step(1);
    Hint("hintplot", hermit);
    Tap("btnOccupy");
    EXPECT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); }));
}

TEST_F(BuildingHints, AHermitsStoryAndRecruitsAreShownBeforeTheNewLand) {
    AppStatic->enterScene("worldmap.mapscene");
    Step(3);
    Hint("hintplot", 1091001);
    Tap("btnOccupy");
    ASSERT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); }));
    for (int line = 0; line < 10 && Shows("plot.uiplot"); ++line) Tap("plotMask"), Step(0.6);
    ASSERT_TRUE(Shows("worldmap.ui.uimapjoin"));
    EXPECT_FALSE(Shows("worldmap.uiexplore"));
    Tap("btnClose");
    EXPECT_TRUE(RunUntil([&] { return Shows("worldmap.uiexplore"); }));
}

TEST_F(BuildingHints, AHermitWithoutPupilsGivesABook) {
    Open("worldmap.ui.uimapjoin", Buildings().GetBuildingTmpl(7091001).dropList());
    Step(0.5);
    TakeScreenshot("book");
    EXPECT_EQ(Text("title"), "他送给你一份礼物");
    EXPECT_EQ(Text("lbName"), "入门之书");
}

TEST_F(BuildingHints, ATowerIsClimbedStageByStage) {
    constexpr int64_t tower = 1090001;
    Hold(tower);
    World().Add<record::brush>({.buildId = tower, .passLv = 2});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::brush>({.buildId = tower}) != nullptr; }));
    Hint("hintbrush", tower);
    Tap("btnVisit");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uibrush"); }));
    Step(1);
    TakeScreenshot("tower");
    Drag({500, 150}, {500, 350});
    Step(1);
    Tap(*FindWidgetIn(FindRowIn(Find("lyBrushList"), 6), "btBrush"));
    ASSERT_TRUE(RunUntil([&] { return ShowsText("请先通过上一关"); }));
    Drag({500, 350}, {500, 150});
    Step(1);
    Tap(*FindWidgetIn(FindRowIn(Find("lyBrushList"), 3), "btBrush"));
    EXPECT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
}
