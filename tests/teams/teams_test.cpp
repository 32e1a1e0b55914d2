// Tests how the player forms teams by touch, on the development server.
#include "app/models/guide/guideplaces.h"
#include "app/views/team/lineup.h"
#include "app/views/team/uihomesoldier.h"
#include "engine/text.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "native/tags/army.h"
#include "native/tags/lands.h"
#include "record/army.h"
#include "record/city.h"
#include "record/warmap.h"
#include "record/world.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/army/soldierprices.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/strengthening.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"
#include "views/changedlayouts.h"

namespace {

constexpr int64_t footman = 1101, archer = 1102, skeleton = 1201, axeman = 1401;

struct TeamScreens : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        MakeRoomInTeams();
        // The city is the scene below the team screen, because news about armies is held back there.
        scenestack.rootScene = "city.uicity";
        AppStatic->enterScene("team.uiteam");
        ASSERT_TRUE(RunUntil([&] { return Shows("team.uihomesoldier"); }));
        Step(0.5);
        for (int i = 0; i < 20; ++i) Step();  // the cards are created one per frame
    }
    static PtrTo<record::teamsoldier> Troop(int64_t team, int64_t place) {
        return OneRecord<record::teamsoldier>({.teamId = team, .pos = place});
    }
    static int64_t TypeAt(int64_t team, int64_t place) {
        auto troop = Troop(team, place);
        return troop ? troop->tmplId() : 0;
    }
    engine::Vec2 Place(int number) {
        return Find("team.uiteampage").Find("nodeSoldier_" + std::to_string(number))->ToWorld({0, 0});
    }
    // Returns the place of a stack in the list of reserve soldiers.
    engine::Vec2 Stack(int number) {
        engine::Node& cell = *Find("team.uihomesoldierlist").Find("nodeSoldier_" + std::to_string(number));
        return cell.ToWorld({cell.GetSize().width / 2, cell.GetSize().height / 2});
    }
};

}  // namespace

TEST_F(TeamScreens, TroopsAreDraggedAndTheReserveFollows) {
    TakeScreenshot("team");
    ASSERT_EQ(TypeAt(1, 1), footman);
    ASSERT_EQ(TypeAt(1, 2), archer);
    engine::TouchDispatcher& touches = engine::TheEngine().touches;
    const auto& card = dynamic_cast<UIHomeSoldier&>(
        *Find("team.uihomesoldierlist").Find("nodeSoldier_4")->Find("team.uihomesoldier"));
    const int64_t lifted = card.homeSoldierData->kind.tmplId;
    touches.Began(1, Stack(4));
    touches.Moved(1, Place(3));
    constexpr int64_t best = 50;
    World().Add<record::homesoldier>({.tmplId = footman, .level = best, .amount = 10});
    SyncWorld();
    ASSERT_NE(card.homeSoldierData->kind.tmplId, lifted) << "other soldiers have moved to this place";
    touches.Moved(1, Place(4));
    Step(0.1);
    EXPECT_TRUE(Shows("imageHighlight_4"));
    EXPECT_FALSE(Shows("imageHighlight_3"));
    TakeScreenshot("team_drag");
    touches.Ended(1, Place(4));
    ASSERT_TRUE(RunUntil([&] { return Troop(1, 4) != nullptr; }));
    EXPECT_EQ(TypeAt(1, 4), lifted);

    touches.Began(1, Place(1));
    touches.Moved(1, Place(2));
    DispatchPlayerDataChangeImmediately("teamsoldier");
    EXPECT_FALSE(Find("team.uiteampage").Find("nodeSoldier_1")->Find("team.uiteamsoldier")->IsVisible())
        << "a troop is hidden in its place while it is dragged";
    touches.Ended(1, Place(2));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(1, 1) == archer && TypeAt(1, 2) == footman; }));

    const int64_t archers =
        OneRecord<record::homesoldier>({.tmplId = archer})->amount() + Troop(1, 1)->amount();
    Drag(Place(1), {600, 20});  // removes the soldiers from the team
    ASSERT_TRUE(RunUntil([&] { return !Troop(1, 1); }));
    EXPECT_EQ(OneRecord<record::homesoldier>({.tmplId = archer})->amount(), archers);
    Step(0.3);
    TakeScreenshot("team_less");

    TapAt(Place(2));
    EXPECT_TRUE(Shows("hint.hintsoldier"));
    TakeScreenshot("team_hint");
}

TEST_F(TeamScreens, ADraggedTroopStaysInItsTeam) {
    const int64_t first = TypeAt(1, 1), other = TypeAt(2, 1);
    ASSERT_TRUE(first && other);
    const engine::Vec2 outside{600, 20}, tab = Find("btTab_2").ToWorld({20, 20});
    engine::TouchDispatcher& touches = engine::TheEngine().touches;
    touches.Began(1, Place(1));
    touches.Moved(1, Place(2));
    touches.Began(2, tab);  // with a second finger
    touches.Ended(2, tab);
    Step(0.2);
    touches.Moved(1, outside);
    touches.Ended(1, outside);
    Step(1);
    EXPECT_EQ(TypeAt(1, 1), first);
    EXPECT_EQ(TypeAt(2, 1), other);
}

TEST_F(TeamScreens, RemovedTroopsDontReappearBeforeTheRecordsArrive) {
    server.quirks = dev::Quirks("later");  // records arrive after the reply
    Drag(Place(1), {600, 20});  // removes the soldiers from the team
    const engine::Node& card = *Find("team.uiteampage").Find("nodeSoldier_1")->Find("team.uiteamsoldier");
    bool isBack = false;
    ASSERT_TRUE(RunUntil([&] {
        isBack |= card.IsVisible();
        return !Troop(1, 1);
    }));
    EXPECT_FALSE(isBack);
}

TEST_F(TeamScreens, RecordChangesDontInterruptPagingThroughTheReserve) {
    for (int64_t level = 50; level < 70; ++level)
        World().Add<record::homesoldier>({.tmplId = footman, .level = level, .amount = 1});
    SyncWorld();
    const engine::Vec2 place = Stack(1);
    const engine::Node& arrow = Find("btSwapRight");
    const engine::Vec2 finger = arrow.ToWorld({arrow.GetSize().width / 2, arrow.GetSize().height / 2});
    engine::TheEngine().touches.Began(1, finger);
    engine::TheEngine().touches.Ended(1, finger);
    Step(0.1);
    DispatchPlayerDataChangeImmediately("homesoldier");
    Step(0.5);
    Tap("btSwapLeft");  // back from the page that the first tap has opened
    Step(0.5);
    EXPECT_LT(Stack(1).Distance(place), 1);
}

TEST_F(TeamScreens, TheFinishedDrillGroundOpensPlaces) {
    auto& ground = World().FindOrThrow<record::homebuilding>({.tmplId = 107});
    ground.Set({.level = 1});
    SyncWorld();
    Step(0.1);
    ASSERT_TRUE(Shows("lbLock"));
    ground.Set({.level = 7});
    SyncWorld();
    Step(0.1);
    EXPECT_FALSE(Shows("lbLock"));
}

TEST_F(TeamScreens, ALayoutMayOmitPlaces) {
    ChangedLayouts layouts;
    const auto replace = [&layouts](const char* layout, const std::string& part, const char* by) {
        std::string text = ChangedLayouts::Text(layout);
        layouts.Put(layout, text.replace(text.find(part), part.size(), by));
    };
    replace("ui/troops/troops_troops.csb", R"(<Use file="ui/troops/team_place.csb" number="3"/>)", "");
    replace("ui/troops/troops_soldier.csb", R"(#nodeSoldier_*" repeat="14")", "#nodeSoldier_2\"");
    AppStatic->enterScene("team.uiteam");
    Step(0.5);
    const auto& card =
        dynamic_cast<UIHomeSoldier&>(*Find("team.uihomesoldierlist").Find("team.uihomesoldier"));
    Formation formation;
    formation.LoadFromRecords();
    EXPECT_TRUE(card.homeSoldierData->kind == formation.TroopsInReserve().front().kind);
    Drag(Place(1), Place(4));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(1, 4) == footman; }));
}

TEST_F(TeamScreens, TheLineupMatchesTheFight) {
    Drag(Place(1), Place(4));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(1, 4) == footman; }));
    const auto team = OneRecord<record::team>({.pos = 1});
    const auto army = Battles().Read({CombatTeams().GetTeamInfoByData(team->dataId())});
    const FieldPtr field =
        Battles().NewField({.map = CombatMaps().GetMapTemplate(1), .attack = army, .defence = army});
    field->PrepareCombat();
    std::map<int, int64_t> fought;
    for (const battle::SoldierPtr& soldier : field->GetTeam(false)->m_tSoldiers)
        fought[soldier->initPos] = soldier->tmplid;
    Formation formation;
    formation.LoadFromRecords();
    EXPECT_EQ(StartSlots(formation.Of(team)), fought);
    EXPECT_EQ(fought.size(), 3u);
    TakeScreenshot("team_lineup");
}

TEST_F(TeamScreens, ATeamFillsItself) {
    int64_t before = Troop(1, 1)->amount();
    Tap("btnOpt_2");
    ASSERT_TRUE(RunUntil([&] { return Troop(1, 1)->amount() > before && Troop(1, 4); }));
    EXPECT_EQ(TypeAt(1, 4), axeman) << "the free place gets the strongest type that the team lacks";
    Step(0.3);
    TakeScreenshot("team_filled");
    Tap("btnOpt_2");
    EXPECT_EQ(Text("FloatMsg"), "当前没有后备兵力，请去兵营造兵")
        << "the reserve has nobody for the types that are short";

    World().Add<record::homesoldier>({.tmplId = footman, .level = Troop(1, 1)->level() + 1, .amount = 50});
    SyncWorld();
    Step(3);
    Drag(Stack(1), Place(1));
    EXPECT_EQ(Text("FloatMsg"), "队伍中有同类型不同等级的兵");
}

TEST_F(TeamScreens, BeforeAFightTheGuideLeadsToOutgrownTroops) {
    const int64_t type = TypeAt(1, 1), level = Troop(1, 1)->level() + 2, other = TypeAt(1, 2),
                  otherLevel = Troop(1, 2)->level();
    // The type has gained another level since these soldiers joined the team.
    World().FindOrThrow<record::soldier>({.tmplId = type}).Set({.level = level});
    World().Add<record::homesoldier>({.tmplId = type, .level = level - 1, .amount = 50});
    // The other type has no waiting recruits.
    World().FindOrThrow<record::soldier>({.tmplId = other}).Set({.level = otherLevel + 1});
    SyncWorld();
    const script::Table enemies = script::Table::List({CombatTeams().GetTeamInfoByData(2)});
    Open("combat.uisingleprepare", enemies);
    Step(0.5);
    const auto place = [&](const char* kind, const char* view = "combat.uisingleprepare") {
        return FindGuidePlace(Find(view), script::Table::List({kind})).node;
    };
    EXPECT_TRUE(Shows("nodeLvUp"));
    TakeScreenshot("team_outgrown");
    ASSERT_TRUE(place("outgrown"));
    SimulateTap(*place("outgrown"));
    Step(0.5);
    Tap("btnUpgrade");
    Step(0.5);
    while (const engine::NodePtr rise = place("veterans", "team.uiteamveteran")) {
        const int asked =
            server.requests[MSG_TAG::Team_SoldierUpLv] + server.requests[MSG_TAG::Team_HomeSoldierUpLv];
        SimulateTap(*rise);
        ASSERT_TRUE(RunUntil([&] {
            return server.requests[MSG_TAG::Team_SoldierUpLv] +
                           server.requests[MSG_TAG::Team_HomeSoldierUpLv] >
                       asked &&
                   MsgDelegate.GetWaitingDesc().empty();
        }));
        Step(0.5);
    }
    EXPECT_EQ(Troop(1, 1)->level(), level);
    EXPECT_EQ(Troop(1, 2)->level(), otherLevel) << "only the troop that recruits can join is raised";
    EXPECT_FALSE(place("outgrown"));
    EXPECT_TRUE(place("refill")) << "recruits can join the troop after its upgrade";
}

TEST_F(TeamScreens, ReservesOfALowerLevelAreUpgradedBeforeTraining) {
    const int64_t type = TypeAt(1, 1), level = Troop(1, 1)->level();
    World().DeleteAll<record::homesoldier>();
    World().FindOrThrow<record::soldier>({.tmplId = type}).Set({.level = level});
    World().FindOrThrow<record::teamsoldier>({.teamId = 1, .pos = 1}).Set({.amount = 10});
    SyncWorld();
    const auto place = [&](const char* kind, const char* view = "team.uiteam") {
        return FindGuidePlace(Find(view), script::Table::List({kind})).node;
    };
    EXPECT_FALSE(place("outgrown")) << "no soldiers of a lower level wait in the reserve";
    World().Add<record::homesoldier>({.tmplId = type, .level = level - 1, .amount = 50});
    SyncWorld();
    Step(0.5);
    EXPECT_EQ(FindImprovementTarget(Improvement::RaiseStack), 1);
    ASSERT_TRUE(place("outgrown"));
    SimulateTap(*place("outgrown"));
    Step(0.5);
    Tap("btnUpgrade");
    Step(0.5);
    ASSERT_TRUE(place("veterans", "team.uiteamveteran"));
    SimulateTap(*place("veterans", "team.uiteamveteran"));
    ASSERT_TRUE(RunUntil(
        [&] { return OneRecord<record::homesoldier>({.tmplId = type, .level = level}) != nullptr; }));
    Step(0.5);
    Find("team.uiteamveteran").RemoveFromParent();
    EXPECT_FALSE(place("outgrown"));
    EXPECT_TRUE(place("fill")) << "soldiers of the reserve can join the troop after their upgrade";
}

TEST_F(TeamScreens, BeforeAFightOfSeveralTeamsTheGuideLeavesABusyTeamOut) {
    World().FindOrThrow<record::team>({.pos = 2}).Set({.status = TEAM_STATUS_GATHER});
    SyncWorld();
    const script::Table enemy = CombatTeams().GetTeamInfoByData(1);
    const ViewPtr prepare = Open("combat.uimultiprepare", nullptr, script::Table::List({enemy, enemy}));
    const auto busy = [&] { return FindGuidePlace(*prepare, script::Table::List({"busy"})).node; };
    ASSERT_TRUE(busy());
    SimulateTap(*busy());
    EXPECT_FALSE(busy());
}

TEST_F(TeamScreens, BeforeAHopelessFightTheGuideLeadsToTheComparison) {
    const double own = Soldiers().GetTeamFightPower(1);
    for (const auto& [times, button] : {std::pair{1, "btnCombat"}, {5, "btnContrast"}}) {
        script::Table enemy = CombatTeams().GetTeamInfoByData(1);
        enemy.Set("fightPower", times * own);
        const ViewPtr prepare = Open("combat.uisingleprepare", script::Table::List({enemy}));
        const auto place = [&] {
            return FindGuidePlace(*prepare, script::Table::List({"fight"})).node.get();
        };
        EXPECT_EQ(place(), &Find(button));
        Tap("btnContrast");
        Find("combat.uicombatcontrast").RemoveFromParent();
        EXPECT_EQ(place() != nullptr, times == 1)
            << "after the comparison the hand leads only into a fight that can be won";
        prepare->RemoveFromParent();
    }
}

TEST_F(TeamScreens, BeforeAHopelessFightAnyStrongerTeamIsOffered) {
    World().DeleteAll<record::homesoldier>();
    SyncWorld();
    constexpr double little = 1.1;
    const double share = Soldiers().GetTeamFightPower(2) / Soldiers().GetTeamFightPower(1) / little;
    for (auto* stack : World().All<record::teamsoldier>({.teamId = 1}))
        stack->Set({.amount = static_cast<int64_t>(stack->amount() * share)});
    SyncWorld();
    for (const auto& [times, isOffered] : {std::pair{1, false}, {5, true}}) {
        script::Table enemy = CombatTeams().GetTeamInfoByData(1);
        enemy.Set("fightPower", times * Soldiers().GetTeamFightPower(1));
        const ViewPtr prepare = Open("combat.uisingleprepare", script::Table::List({enemy}));
        EXPECT_EQ(bool(FindGuidePlace(*prepare, script::Table::List({"stronger"}))), isOffered) << times;
        prepare->RemoveFromParent();
    }
}

TEST_F(TeamScreens, ATeamGetsAnotherHero) {
    Tap("btnOpt_1");
    Step(0.5);
    ASSERT_TRUE(Shows("team.uiteamcreate"));
    TakeScreenshot("team_hero");
    engine::Node& list = Find("lyHeroList");
    TapAt(list.ToWorld({60 + 118, 70}));  // the second hero
    TakeScreenshot("team_other_hero");
    int64_t before = GetRecord<record::team>(1)->heroId();
    Tap("btSure");
    Step(0.5);
    if (Shows("base.view.uialert")) Tap("btSure");  // confirms that the new hero leads fewer soldiers
    ASSERT_TRUE(RunUntil([&] { return GetRecord<record::team>(1)->heroId() != before; }));
    EXPECT_TRUE(RunUntil([&] { return !Shows("team.uiteamcreate"); }));
    EXPECT_EQ(dynamic_cast<UIHomeSoldier&>(Find("team.uihomesoldier")).heroData->dataId(),
              GetRecord<record::team>(1)->heroId())
        << "the reserve shows which types suit the new hero";
}

TEST_F(TeamScreens, TheLastTeamIsNeverDisbanded) {
    for (auto* team : World().All<record::team>())
        if (team->id() != 1) World().Delete(*team);
    SyncWorld();
    Tap("btnOpt_1");
    Step(0.5);
    Tap("btDismiss");
    Step(0.5);
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Shows("FloatMsg"); }));
    EXPECT_EQ(Text("FloatMsg"), "唯一的部队不能解散") << "the server's refusal is shown";
}

TEST_F(TeamScreens, ATeamCanDefendTheWall) {
    Tap("btTab_4");
    EXPECT_TRUE(ShowsText("才可解锁该部队"))
        << "the fourth team is locked, since the drill ground allows three";
    Tap("btTab_5");
    ASSERT_TRUE(Shows("team.uiwallnode"));
    Tap("btnOpt_1");
    Step(0.5);
    Tap("panelBG");
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::dsArmyteam>() != nullptr; }));
    Step(0.5);
    TakeScreenshot("team_wall");
    Tap("btnOpt_2");
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::dsArmyteam>() == nullptr; }));
}

TEST_F(TeamScreens, AFarLargerTeamIsCalledFromTheWallBeforeAHopelessFight) {
    Tap("btTab_5");
    Tap("btnOpt_1");
    Step(0.5);
    Tap("panelBG");
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::dsArmyteam>() != nullptr; }));
    const int64_t posted = OneRecord<record::dsArmyteam>()->teamId();
    constexpr int64_t beginner = 1, veteran = 50;
    for (const auto* team : World().All<record::team>())
        World()
            .FindOrThrow<record::hero>({.dataId = team->heroId()})
            .Set({.level = team->id() == posted ? veteran : beginner});
    SyncWorld();
    for (const bool isHopeless : {false, true}) {
        *Teams().lastGuardsPower = isHopeless ? 1e12 : 1;
        EXPECT_EQ(TeamToCallBack(), isHopeless ? GetRecord<record::team>(posted) : nullptr);
    }
    *Teams().lastGuardsPower = 0;
}

TEST_F(TeamScreens, TheStateOfATeamDecidesItsOptions) {
    const int64_t now = server.FirstLord()->Now();
    auto& team = World().FindOrThrow<record::team>({.dataId = 1});
    auto set = [&](int status, const record::wararmy::Fields& army) {
        auto* row = World().FindOne<record::wararmy>({.teamId = 1});
        if (!row) row = &World().Add<record::wararmy>({.teamId = 1, .armyPlayerId = PlayerId()});
        row->Set({.moveEndTime = 0, .status = 0, .deadTime = 0});
        row->Set(army);
        if (!status) World().DeleteAll<record::wararmy>();
        team.Set({.status = status});
        SyncWorld();
        Step(0.1);
    };
    auto options = [&] {
        std::string text;
        for (const char* option : {"btnOpt_1", "btnOpt_2"})
            if (Shows(option))
                text += dynamic_cast<engine::Text&>(*Find(option).Find("btnTitle")).GetText() + " ";
        return text + (Shows("labelStatus")  ? Text("labelStatus")
                       : Shows("labelTimes") ? Text("labelTimes")
                                             : "");
    };
    set(0, {});
    EXPECT_EQ(options(), "切换英雄 自动补兵 ");
    team.Set({.tiredTime = now + 3000});
    set(TEAM_STATUS_WAR, {.moveEndTime = now + 9000, .movePath = "11,12,13"});
    EXPECT_EQ(options(), "快速补兵 行军中剩余45秒");
    TakeScreenshot("team_marching");
    set(TEAM_STATUS_WAR, {.moveEndTime = now + 50, .movePath = ""});
    const std::string marches = options();
    Step(2);
    EXPECT_NE(options(), marches) << "the time left counts down";
    team.Set({.tiredTime = 0});
    set(TEAM_STATUS_WAR, {.status = -1});
    EXPECT_EQ(options(), "国战中");
    Drag(Place(1), Place(2));
    SyncWorld();
    EXPECT_EQ(server.requests[MSG_TAG::Team_ChangePos], 0) << "a team that fights isn't rearranged";
    set(TEAM_STATUS_STATIONED + 256, {.status = 0});
    EXPECT_EQ(options(), "快速补兵 部队驻扎中");
    const auto troops = [] { return AllRecords<record::teamsoldier>({.teamId = 1}).size(); };
    World().DeleteAll<record::teamsoldier>({.teamId = 1});
    SyncWorld();
    Tap("btnOpt_2");
    EXPECT_TRUE(RunUntil([&] { return troops() > 0; })) << "an empty team is filled with new types";
    set(TEAM_STATUS_WARDEAD, {.deadTime = now + 7300});
    EXPECT_EQ(options(), "快速补兵 2小时后复活");
    TakeScreenshot("team_dead");

    set(0, {});
    team.Set({.tiredTime = now + 3000});
    SyncWorld();
    EXPECT_EQ(options(), "消除疲劳 自动补兵 ");
    EXPECT_EQ(Text("lbTired"), "疲劳 10/100");
    Step(1);
    if (Shows("base.view.uialert")) Tap("btCancel"), Step(0.5);  // closes news about the fight
    TakeScreenshot("team_tired");
    Tap("btnOpt_1");
    Step(0.5);
    Tap("btOk");
    EXPECT_TRUE(RunUntil([] { return GetRecord<record::team>(1)->tiredTime() < ServerTime() + 3000 - 300; }));
}

TEST_F(TeamScreens, GatheringIsGivenUpWithoutWaiting) {
    World().Add<record::respoint>({.buildId = 1020001, .teamId = 1, .startTime = server.FirstLord()->Now()});
    World().FindOrThrow<record::team>({.dataId = 1}).Set({.status = TEAM_STATUS_GATHER});
    SyncWorld();
    // The development server has no gathering teams, and so no handler for this request.
    server.RefuseNext(MSG_TAG::Building_ResPointCancel, "条件不足");
    Tap("btnOpt_2");
    EXPECT_FALSE(MsgDelegate.IsWaiting(MSG_TAG::Building_ResPointCancel))
        << "no wait for a reply, since the server sends none";
    EXPECT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::Building_ResPointCancel] == 1; }));
}

TEST_F(TeamScreens, VeteransCanBeUpgradedToTheirTypesLevel) {
    const int64_t level = OneRecord<record::soldier>({.tmplId = skeleton})->level();
    World().FindOrThrow<record::homesoldier>({.tmplId = skeleton}).Set({.level = level - 1});
    SyncWorld();
    Open("team.uiteamveteran");
    TakeScreenshot("veterans");
    const auto veterans = OneRecord<record::homesoldier>({.tmplId = skeleton, .level = level - 1});
    ASSERT_TRUE(veterans);
    ASSERT_GT(veterans->amount(), 1);
    Tap("btnMinus");
    const std::string fewer = Text("soldierAmt");
    EXPECT_EQ(fewer, std::to_string(veterans->amount() - 1));
    World().FindOrThrow<record::homesoldier>({.tmplId = archer}).Add({.amount = 10});
    SyncWorld();
    EXPECT_EQ(Text("soldierAmt"), fewer) << "other changes keep the chosen number";
    Tap("btnPlus");
    const Cost each = LevelRaisePrice(skeleton, level - 1, level, 1).front();
    const double price = each.value * veterans->amount(),
                 before = CostMgr::GetCanCostAmount(each.type, each.param, 1);
    Tap("btUpgrade");
    ASSERT_TRUE(RunUntil(
        [&] { return OneRecord<record::homesoldier>({.tmplId = skeleton, .level = level}) != nullptr; }));
    EXPECT_EQ(before - CostMgr::GetCanCostAmount(each.type, each.param, 1), price);
    Step(0.3);
    EXPECT_EQ(Text("veteranDesc"), "当前没有老兵");

    auto& fallen = World().FindOrThrow<record::teamsoldier>({.teamId = 1});
    fallen.Set({.level = 0, .amount = 0});
    SyncWorld();
    EXPECT_EQ(Text("veteranDesc"), "当前没有老兵") << "a fallen troop has no veterans";
    World().DeleteAll<record::teamsoldier>({.teamId = 1});
    SyncWorld();
    EXPECT_FALSE(Teams().IsHalfFull(GetRecord<record::team>(1)));
}

TEST_F(TeamScreens, FormingATeamBeginsWithItsHero) {
    World().Delete(World().FindOrThrow<record::team>({.dataId = 2}));
    for (auto* troop : World().All<record::teamsoldier>({.teamId = 2})) World().Delete(*troop);
    SyncWorld();
    Tap("btTab_2");
    Step(0.3);
    EXPECT_EQ(Text("lbTeamFightPower"), "战力 0(尚未配置士兵)");
    TakeScreenshot("team_empty");
    Tap("btnOpt_2");
    EXPECT_EQ(AllRecords<record::team>().size(), 2u) << "a team without a hero can't be filled";
    Tap("heroLayout");  // the plus sign in place of a hero
    Step(0.5);
    engine::Node& list = Find("lyHeroList");
    TapAt(list.ToWorld({60, 70}));
    Tap("btSure");
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::team>({.pos = 2}) != nullptr; }));
    ASSERT_TRUE(RunUntil([&] { return !Shows("team.uiteamcreate"); }));
    Tap("btnOpt_2");
    EXPECT_TRUE(RunUntil([&] { return Troop(OneRecord<record::team>({.pos = 2})->dataId(), 3) != nullptr; }));
}
