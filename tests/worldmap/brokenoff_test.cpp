// Takes the first outpost although the server is slow, logs its fights in its own format, and loses the
// connection.
#include "app/controls/reports.h"
#include "config/city.h"
#include "devserver/features/combat.h"
#include "message/fights.h"
#include "native/tags/army.h"
#include "native/tags/lands.h"
#include "native/tags/session.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/city/citymgr.h"
#include "rules/clock/synctimer.h"
#include "rules/world/buildingmanager.h"
#include "support/screentexts.h"
#include "support/shortreplies.h"
#include "worldmap/traveller.h"

namespace {

constexpr int64_t outpost = 1051001, field = 1020001;

struct SlowServer : Traveller {
    ShortReplies replies{server};
    void SetUp() override {
        Traveller::SetUp();
        server.quirks = dev::Quirks("fights");
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
        Step(4);
    }
    bool HandPoints() { return Shows("guide.uiguidetask"); }
    // Sends the round's log as another server writes it.
    void TellRound(bool differs) {
        std::vector<std::string> lines = Combats().field->GetLog()->m_gatherInfo;
        if (differs) lines.back() += "?";
        for (std::string& line : lines) line = "[field.lua:7]" + line.substr(line.find(']') + 1);
        server.Broadcast(push::Combat_TinyRoundResult{.unused = 0, .nextRound = 2, .lines = lines});
    }
};

}  // namespace

TEST_F(SlowServer, TheFirstOutpostAndItsLootAreWon) {
    InstallErrorHook();
    Visit(outpost, "worldmap.ui.hintoutpost");
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.hintoutpost"); }));
    for (int i = 0; i < 8; ++i) {  // impatient taps, without a hand that asks for them
        Step(0.1);
        EXPECT_FALSE(HandPoints());
        const engine::Rect box = Map().m_groundLayer->FindBuilding(outpost)->HintBox();
        TapAt(Map().m_groundLayer->ToWorld({box.x + box.width / 2, box.y + box.height / 2}));
        if (Shows("btnChangeHero")) break;
    }
    ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
    EXPECT_FALSE(Shows("worldmap.ui.hintoutpost"));
    EXPECT_EQ(server.requests[MSG_TAG::Building_Occupy], 1);
    ChooseAndFight();

    const int bugs = server.requests[MSG_TAG::BugReport];
    for (const bool differs : {false, true}) {
        TellRound(differs);
        Step(2);
        EXPECT_EQ(server.requests[MSG_TAG::BugReport], bugs + differs);
    }
    ASSERT_TRUE(server.FirstLord() && Shows("combat.uicombatresult"))
        << "a different result is reported, and the game goes on";

    const int told = server.requests[MSG_TAG::Combat_End];
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !Shows("combat.uicombatresult"); }));
    ASSERT_TRUE(RunUntil([&] { return server.FirstLord() && IsOnMap(); }, 20));
    EXPECT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    EXPECT_EQ(server.requests[MSG_TAG::Combat_End], told + 1);
    Step(1);
    TakeScreenshot("brokenoff");
    EXPECT_TRUE(ShowsTextIn(Find("bag.uibagget"), "500")) << "the player gets the resources of the guards";
    EXPECT_TRUE(Buildings().IsBuildingOccupied(outpost));
    EXPECT_FALSE(Combats().field);

    // The record of an occupied field arrives before that of its yields.
    World().Add<record::building>({.tmplId = field, .status = 1});
    SyncWorld();
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::BugReport] > bugs + 1; }));
    TakeScreenshot("latefield");
    EXPECT_TRUE(server.FirstLord() && IsOnMap());
}

// If the reply lacks the rewards, the result can't show them, but the player can go on.
TEST_F(SlowServer, AnIncompleteResultCanBeClosed) {
    Visit(outpost, "worldmap.ui.hintoutpost");
    FinishFight();
    ASSERT_TRUE(Shows("combat.uicombatresult"));
    SyncTimer.Reset();  // stops the regular requests for the time, whose replies would be short, too
    replies.areShort = true;
    Tap("btnClose");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    replies.areShort = false;
    EXPECT_TRUE(RunUntil([] { return Buildings().IsBuildingOccupied(outpost); }));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

// The connection stalls between the reply and the fight.
TEST_F(SlowServer, ALateFightIsRequestedOnce) {
    Visit(outpost, "worldmap.ui.hintoutpost");
    server.quirks = dev::Quirks("later:7");
    World().FindOrThrow<record::player>().Add({.coin = 1});
    server.FirstLord()->SendChanges();  // the fight arrives after this
    Tap("btnCombat");
    Step(6);
    EXPECT_TRUE(IsTouchLocked() && !Shows("btnChangeHero"));
    EXPECT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
}

// The first battle can be watched to the end, although the server has begun another one.
TEST_F(SlowServer, AReplacedBattleCanBeWatchedToItsEnd) {
    const uint64_t watch = engine::TheEngine().scheduler.Every(0.1, [&, begun = false](double) mutable {
        if (begun || !Combats().field || !Combats().field->IsFighting()) return;
        begun = true;
        dev::StartFight(*server.FirstLord(), {.teams = {9004}});
    });
    Visit(outpost, "worldmap.ui.hintoutpost");
    FinishFight();
    engine::TheEngine().scheduler.Cancel(watch);
    ASSERT_TRUE(Shows("combat.uicombatresult") && Shows("btnChangeHero"));
    TakeScreenshot("replaced");
    Tap("btnClose");  // the button belongs to the new battle's preparation
    ASSERT_TRUE(RunUntil([&] { return !Shows("btnChangeHero"); }));
    Step(1);
    EXPECT_TRUE(Shows("combat.uicombatresult"));
    for (int i = 0; i < 3 && Shows("btnClose"); ++i) Tap("btnClose"), Step(1);
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
}

// The server has already given up the battle when the player starts the next one, and reports the losses
// late. Both sides must count from the same soldiers.
TEST_F(SlowServer, LossesOfAnAbandonedBattleCountInTheNext) {
    for (auto* stack : World().All<record::teamsoldier>()) stack->Set({.amount = 5});
    World().DeleteAll<record::homebuilding>(
        {.tmplId = City().BuildingOfFunc(CityMgr::BuildingFunc_Church).id()});
    SyncWorld();
    server.quirks = dev::Quirks("later:3");
    Visit(outpost, "worldmap.ui.hintoutpost");
    FinishFight();
    AppStatic->enterScene("worldmap.mapscene");  // something leads the player away
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    const auto soldiers = [](const auto& stacks) {
        int64_t whole = 0;
        for (const auto& stack : stacks) whole += stack->amount();
        return whole;
    };
    const int64_t before = soldiers(World().All<record::teamsoldier>());
    Visit(outpost, "worldmap.ui.hintoutpost");
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
    EXPECT_LT(soldiers(World().All<record::teamsoldier>()), before);
    EXPECT_EQ(soldiers(AllRecords<record::teamsoldier>()), soldiers(World().All<record::teamsoldier>()));
    ChooseAndFight();
    Tap("btnClose");
    ASSERT_TRUE(RunUntil([] { return !Combats().field->m_tReward["protect"].IsNil(); }));
}

TEST_F(SlowServer, SoldiersAddedRightBeforeAFightTakePart) {
    for (auto* stack : World().All<record::teamsoldier>()) stack->Set({.amount = 5});
    SyncWorld();
    server.quirks = dev::Quirks("later:3");
    Visit(outpost, "worldmap.ui.hintoutpost");
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
    Tap("btnAddSoldier");
    Step(0.5);
    ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }));
    ChooseAndFight();
    Tap("btnClose");  // reports an error if the server's run of the fight differs
    ASSERT_TRUE(RunUntil([] { return !Combats().field->m_tReward["protect"].IsNil(); }));
}
