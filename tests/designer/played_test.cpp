// A fight, the tutorial and a login with changed tables.
#include "app/controls/scenestack.h"
#include "app/controls/touchlock.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/login/loginmanager.h"
#include "designer/designersworld.h"
#include "devserver/features/fights.h"
#include "record/world.h"
#include "rules/world/mapmanager.h"

using DesignersDays = DesignersWorld;

TEST_F(DesignersDays, FormulasReadTheirUnitsInAFight) {
    Combats();  // creates the manager that receives the announcement
    dev::StartFight(*server.FirstLord(), {.map = 2, .teams = {9001}});
    ASSERT_TRUE(RunUntil([&] { return Shows("btnCombat"); }));
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnStart"); }));
    Tap("btnStart");
    Combats().field->SetTimeScale(8);
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.uicombatresult"); }, 60));
}

TEST_F(DesignersDays, AFailingGuideDoesntEndTheLogin) {
    Guides().Trigger();
    Step(1);
    EXPECT_EQ(GetManager<LoginManager>().loginSta, Sta_LoginComplete);
}

TEST_F(DesignersDays, ADiscoveryUnlocksTheScreenAgain) {
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([] { return FindSceneView("worldmap.mapscene") && !scenestack.IsChanging(); }));
    Step(4);  // waits until the camera has come down
    constexpr int64_t portal = 1040000;
    ASSERT_EQ(Maps().GetMapConfig(1)->Building(portal)->radius, 4);
    World().Add<record::building>({.tmplId = portal, .status = 0});
    SyncWorld();
    ASSERT_TRUE(IsTouchLocked()) << "the camera shows the discovered building";
    EXPECT_TRUE(RunUntil([] { return !IsTouchLocked(); }, 20));
}

TEST_F(DesignersDays, ANewLoginShowsTheCity) {
    auto& login = GetManager<LoginManager>();
    login.DoDisConnect();
    Step(1);
    login.loginSta = Sta_LsAllocate;
    login.Connect("127.0.0.1", server.Port());
    login.Login(account, server.password);
    EXPECT_TRUE(
        RunUntil([] { return FindSceneView("city.uicity") || FindSceneView("worldmap.mapscene"); }, 30));
}
