// Fights that the server announces, played through the screens.
#include <unistd.h>

#include <filesystem>

#include "app/controls/hintbase.h"
#include "app/controls/localconfig.h"
#include "app/controls/scenestack.h"
#include "app/controls/tableviewutil.h"
#include "app/models/combat/combatmanager.h"
#include "base/files.h"
#include "base/log.h"
#include "config/city.h"
#include "config/lands.h"
#include "devserver/economy.h"
#include "devserver/features/fights.h"
#include "engine/engine.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"
#include "rules/world/buildingmanager.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"
#include "views/changedlayouts.h"

using namespace engine;

namespace {

struct Fights : OnlineGame, testing::WithParamInterface<Size> {
    void SetUp() override {
        OnlineGame::SetUp();
        ClientConfig.SetConfig("combatTimeScale", {});
        TheEngine().SetScreenSize(GetParam());
        TheEngine().RunScene(New<engine::Scene>("test"));
    }
    void Look(const std::string& name) {
        TakeScreenshot(name + base::Format("%d", GetParam().width), GetParam());
    }
    void Prepare(const dev::Fight& fight) {
        Combats();  // creates the manager that receives the announcement
        dev::StartFight(*server.FirstLord(), fight);
        ASSERT_TRUE(RunUntil([&] { return Shows("btnCombat"); }));
        Step(0.3);
    }
    void Deploy() {
        Tap("btnCombat");
        ASSERT_TRUE(RunUntil([&] { return Shows("btnStart") && !scenestack.IsChanging(); }));
        ASSERT_TRUE(RunUntil([&] { return Stack(1).m_sprSoldier != nullptr; }));
    }
    static battle::CombatSoldier& Stack(int number) {
        return *Combats().field->GetTeam(false)->m_tSoldiers[static_cast<size_t>(number) - 1];
    }
    // Returns where a start slot of the player's side is on the screen.
    static Vec2 Place(int slot) {
        const battle::CombatMap& map = *Combats().field->m_tMap;
        const Node& board = *dynamic_cast<Node&>(*Stack(1).m_sprSoldier).Parent();
        return board.ToWorld(battle::hex_to_pixel(map.m_Layout, map.GetStartPosCoord(false, slot)));
    }
    bool IsAt(const std::string& scene) {
        return scenestack.rootScene == scene && scenestack.upScene.empty() && !scenestack.IsChanging();
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, Fights, testing::Values(designSize, Size{1024, 768}));

}  // namespace

TEST_P(Fights, ATeamIsChosenByItsHerosPicture) {
    Prepare({.map = 2, .teams = {9001}});
    Tap("btnChangeHero");
    Step(0.5);
    ASSERT_TRUE(Shows("combat.uiteamselect"));
    Tap("heroLayout");
    Step(0.5);
    EXPECT_FALSE(Shows("combat.uiteamselect"));
    EXPECT_TRUE(Shows("btnCombat"));
}

TEST_P(Fights, OnlyOwnSoldiersCanBeTrained) {
    script::Table rival = CombatTeams().GetTeamInfoByData(1);
    rival.Set("playerId", PlayerId() + 1);
    Open("combat.uisingleprepare", script::Table::List({rival}));
    Step(0.5);
    for (const bool isOwn : {true, false}) {
        TapAt(Find(isOwn ? "nodeTeam_1" : "nodeTeam_2").Find("soldier.uiteamsoldier")->ToWorld({}));
        Step(0.5);
        EXPECT_TRUE(Shows("hint.hintsoldier"));
        EXPECT_EQ(Shows("btnTrain"), isOwn);
        HintBase::CloseHint();
        Step(0.5);
    }
}

TEST_P(Fights, RunFromThePreparationToTheRewards) {
    World().Add<record::homebuilding>(
        {.tmplId = City().BuildingOfFunc(CityMgr::BuildingFunc_Church).id(), .level = 5});
    SyncWorld();
    Prepare({.map = 2, .teams = {9001}, .seed = 5, .action = 10, .heroExp = 100});
    Look("prepare");
    Deploy();
    Node& scene = Find("combat.combatscene");  // functions in data tables read the fields below
    EXPECT_EQ(scene.ScriptGet("m_nSceneStatus").Int(), scene.ScriptGet("SceneStatus")["DEPLOY"].Int());
    EXPECT_EQ(scene.ScriptGet("m_tField").As<battle::CombatField>(), Combats().field);
    const int first = Stack(1).initPos, second = Stack(2).initPos;
    Drag(Place(first), Place(second));  // the two stacks swap places
    EXPECT_EQ(Stack(1).initPos, second);
    EXPECT_EQ(Stack(2).initPos, first);
    Drag(Place(second), Place(12));
    EXPECT_EQ(Stack(1).initPos, 12);
    Drag(Place(12), {600, 300});  // not a start slot: the stack returns
    EXPECT_EQ(Stack(1).initPos, 12);
    Drag(Place(12), Place(12) + Vec2{15, 10});
    EXPECT_EQ(Stack(1).position,
              battle::hex_to_pixel(Combats().field->m_tMap->m_Layout, Stack(1).tile->m_tCoord));
    Step(0.3);
    Look("deploy");

    Tap("btnSpeed");
    Tap("btnSpeed");
    EXPECT_EQ(Combats().field->m_nTimeScale, 4);
    Tap("btnStart");
    Step(0.8);
    Look("start");
    Tap("btnSkip");
    const double time = Combats().field->m_nCombatTime;
    EXPECT_GT(time, 0);
    Step(1);
    EXPECT_EQ(Combats().field->m_nCombatTime, time);
    Tap("btnContinue");
    for (int i = 0; i < 60 && !Shows("btnSwitch"); ++i) Step(1);
    Look("result");
    EXPECT_TRUE(Shows("nodeChurch"));
    // The server computed the same fight, with the stacks where the player had put them.
    EXPECT_EQ(server.FirstLord()->fight->Lines(), Combats().field->GetLog()->m_gatherInfo);
    Tap("btnClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("labelExp"); }));
    EXPECT_EQ(Text("labelExp"), base::Format("经验+%d", City().WithHeroExpBonus(100)));
    Step(1);
    Look("rewards");
    const auto hero = GetRecord<record::hero>(
        GetRecord<record::team>(Combats().field->m_tAtkArmy->m_tTeamList[0]->info->teamId)->heroId());
    World().FindOrThrow<record::hero>({.dataId = hero->dataId()}).Set({.level = hero->level() + 1});
    SyncWorld();
    Step(0.1);
    EXPECT_EQ(Text("labelLevel"), base::Format("%d级", hero->level()))
        << "the screen follows a hero's record that arrives late";
    EXPECT_FALSE(Shows("lbLimit"));
    World().FindOrThrow<record::player>().Add({.level = 1});
    SyncWorld();
    Tap("hero.uiownerlevelupgrade");
    EXPECT_TRUE(RunUntil([&] { return Shows("hero.uiheroupgradelevel"); }))
        << "a hero's new level is shown outside of the map, too";
    while (Shows("hero.uiheroupgradelevel")) TapAt({60, 60}), Step(1);
    auto& learned = World().FindOrThrow<record::hero>({.dataId = hero->dataId()});
    learned.Set({.level = PlayerRecord()->level()});
    dev::GainHeroExp(*server.FirstLord(), learned, 1'000'000'000);
    EXPECT_EQ(dev::GainHeroExp(*server.FirstLord(), learned, 100), 0);
    SyncWorld();
    Step(0.1);
    EXPECT_TRUE(Shows("lbLimit"));
    Look("limit");
    Tap("btnClose");
    EXPECT_TRUE(RunUntil([&] { return IsAt("worldmap.mapscene"); }));
    EXPECT_EQ(Combats().field, nullptr);
}

TEST_P(Fights, CanBeGivenUpBeforeTheyBegin) {
    Prepare({.teams = {9002}});
    Tap("btnClose");
    Step(0.5);
    EXPECT_FALSE(Shows("btnCombat"));
    EXPECT_EQ(Combats().waitStartField, nullptr);

    Prepare({.teams = {9002}});
    Deploy();
    *Combats().wasBeaten = true;
    Tap("btnGiveup");
    EXPECT_TRUE(RunUntil([&] { return IsAt("worldmap.mapscene"); }));
    EXPECT_TRUE(std::exchange(*Combats().wasBeaten, false))
        << "giving up before a fight keeps the result of the last one";
}

TEST_P(Fights, DontBeginOnAnUnknownBoard) {
    constexpr int unknown = 987;
    const int errors = base::ErrorCount();
    Prepare({.map = unknown, .teams = {9001}});
    Tap("btnCombat");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("功能暂未开启"); }));
    Tap("btnClose");
    EXPECT_TRUE(RunUntil([&] { return !Shows("btnCombat"); }));
    EXPECT_EQ(Combats().field, nullptr);
    EXPECT_EQ(base::ErrorCount(), errors);
}

TEST_P(Fights, LeaveOutUnknownUnits) {
    const std::string folder =
        std::filesystem::temp_directory_path() / ("newerunits_" + std::to_string(getpid()));
    constexpr int newer = 99001;
    base::Files::WritePath(folder + "/config/combatteam/99001.lua",
                           "{hero={level=3, star=0, tmplId=99999}, name='?', soldiers={"
                           "{count=9, initpos=1, level=1, star=0, tmplId=99998}, {count=9, initpos=2, "
                           "level=1, star=0, tmplId=1102}}}");
    base::TheFiles().AddSearchPath(folder, true);
    base::TheFiles().ForgetFoundPaths();
    Prepare({.map = 4, .teams = {newer, 9002}, .seed = 5});
    Step(1);
    Look("newer_units_two");
    Tap("btnContrast");
    Step(1);
    Look("newer_units_contrast");
    Tap("btClose");
    Step(1);
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return !Shows("btnCombat"); }));

    Prepare({.map = 2, .teams = {newer}, .seed = 5});
    EXPECT_FALSE(ShowsText("nil"));
    Look("newer_units");
    Deploy();
    Look("newer_units_deploy");
    Tap("btnStart");
    EXPECT_TRUE(RunUntil([&] { return Shows("btnSwitch"); }, 120));
    Look("newer_units_result");
    Tap("btnClose");
    Step(3);
    Tap("btnClose");
    EXPECT_TRUE(RunUntil([&] { return IsAt("worldmap.mapscene"); }));
    for (const std::string& error : TakeErrors())
        EXPECT_TRUE(error.starts_with("team: there is no soldier 99998") ||
                    error.starts_with("combat team: there is no hero 99999"))
            << error;
    base::Files::RemovePath(folder);
}

TEST_P(Fights, KeepTheOrderOfSeveralTeams) {
    Prepare({.map = 4, .teams = {9001, 9002, 9001}, .seed = 5});
    Step(1);
    Look("several");
    EXPECT_EQ(Text("lbHelp"), "需要胜利3场")
        << "the winners fight on, so three enemy teams take three victories";
    const auto middle = [&](const char* slot) { return Find(slot).ToWorld({239, 40}); };
    const Vec2 stack = Find("leftNode_1").Find("soldier.uiteamsoldier")->ToWorld({});
    Drag(stack, stack + Vec2{9, 12});  // a tap that slips a little
    EXPECT_TRUE(Shows("hint.hintsoldier"));
    HintBase::CloseHint();
    Step(0.5);
    Drag(middle("leftNode_1"), middle("leftNode_2"));
    Step(0.5);
    Deploy();
    const std::vector<battle::TeamPtr>& teams = Combats().field->m_tAtkArmy->m_tTeamList;
    ASSERT_EQ(teams.size(), 3u);
    EXPECT_EQ(teams[0]->info->teamId, 2);
    Look("severalstart");
    Tap("btnStart");
    Step(1);
    EXPECT_TRUE(Combats().field->m_nFieldStatus == battle::FIELD_STATUS::COMBAT);
}

// A layout may put the team slots into a scrolling list, below the layer that receives the touches.
TEST_P(Fights, TeamSlotsMayBeInAScrollingList) {
    std::string text = ChangedLayouts::Text("ui/combat/multi_prepare.csb");
    const std::string layer = "<Panel name=\"#ndRootTouch\" w=\"478\" h=\"420\" left=\"24\" top=\"90\"/>";
    text.erase(text.find(layer), layer.size());
    const size_t end = text.find("<Column gap=\"2\" left=\"28\"");
    text.insert(end, "</Node></Scroll>" + layer);
    text.insert(
        text.find("<Node name=\"#leftNode_1\""),
        "<Scroll name=\"#ndRoot\" w=\"510\" h=\"400\" left=\"0\" top=\"90\"><Node w=\"510\" h=\"600\">");
    ChangedLayouts layouts;
    layouts.Put("ui/combat/multi_prepare.csb", text);
    Prepare({.map = 4, .teams = {9001, 9002, 9001}, .seed = 5});
    Step(1);
    Look("scrolling");
    const auto middle = [&](const char* slot) { return Find(slot).ToWorld({239, 40}); };
    const Vec2 first = middle("leftNode_1"), second = middle("leftNode_2");
    Drag(first, second);
    Step(0.5);
    EXPECT_LT(middle("leftNode_1").Distance(second), 1) << "dragging moves the team, not the list";
    EXPECT_FALSE(Find("leftNode_1").Find("ndHaveTeam_1")->IsShown());
    Tap(*Find("leftNode_1").Find("btDel"));
    Step(0.5);
    EXPECT_TRUE(Find("leftNode_1").Find("ndHaveTeam_1")->IsShown());
}

TEST_P(Fights, CanBeSweptForActionPoints) {
    constexpr int64_t monster = 1060001;
    World().Add<record::mapMonster>({.tmplId = monster, .isCanSaoDang = 1});
    Open("combat.uisaodang", monster);
    const auto rows = [&](const char* list) {
        return dynamic_cast<ListView&>(*Find(list).Children().front()).Rows().size();
    };
    ASSERT_TRUE(RunUntil([&] { return rows("lySmallList") > 0; }));
    EXPECT_TRUE(Shows("ndRule"));
    Tap("btSaodang2");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyRewardList"); }));
    EXPECT_EQ(rows("lyRewardList"), 1u);
    Tap("btSaodang1");  // ignored until all results are shown
    Step(1.2);
    EXPECT_EQ(rows("lyRewardList"), 3u);
    Look("sweep");
    Tap("btSaodang1");
    EXPECT_TRUE(RunUntil([&] { return rows("lyRewardList") == 4; }));
}

// When the rewards don't fit in one line, the row grows, and its upper line is filled first.
TEST_P(Fights, SweepsCanShowManyRewards) {
    constexpr int64_t monster = 1060001;
    script::Table drops = Buildings().GetBuildingTmpl(monster).dropList();
    const int64_t usual = drops.Length();
    for (int64_t item : {100, 101, 142, 151})
        drops.Append(script::Table::New({{"type", DROP_TYPE::Item}, {"param", item}, {"amount", 1}}));
    World().Add<record::mapMonster>({.tmplId = monster, .isCanSaoDang = 1});
    Open("combat.uisaodang", monster);
    Tap("btSaodang1");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyRewardList"); }));
    Step(1);
    Look("sweepmany");
    const auto height = [&](const char* cell) { return Shows(cell) ? Find(cell).ToWorld({}).y : 0; };
    EXPECT_FLOAT_EQ(height("lyRwd_5") - height("lyRwd_1"), 60);
    EXPECT_TRUE(Shows("lyRwd_8"));
    EXPECT_FALSE(Shows("lyRwd_4")) << "seven rewards fill four cells above and three below";
    for (int64_t number = drops.Length(); number > usual; --number) drops.Set(number, {});
}
