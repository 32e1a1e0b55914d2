// A fight, the guides and a login with tables of somebody else.
#include "app/controls/scenestack.h"
#include "app/controls/touchlock.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/login/loginmanager.h"
#include "designer/designersworld.h"
#include "devserver/features/fights.h"
#include "rules/world/mapmanager.h"

using DesignersDays = DesignersWorld;

TEST_F(DesignersDays, FormulasReadTheirUnitsInAFight) {
    Combats();  // whoever asks for a fight has it
    dev::StartFight(*server.FirstLord(), {.map = 2, .teams = {9001}});
    ASSERT_TRUE(Until([&] { return Shows("btnCombat"); }));
    Tap("btnCombat");
    ASSERT_TRUE(Until([&] { return Shows("btnStart"); }));
    Tap("btnStart");
    Combats().field->m_nTimeScale = 8;
    ASSERT_TRUE(Until([&] { return Shows("combat.uicombatresult"); }, 60));
}

TEST_F(DesignersDays, AFailingGuideSendsNobodyAway) {
    Guides().Trigger();
    Step(1);
    EXPECT_EQ(GetManager<LoginManager>().loginSta, Sta_LoginComplete);
}

TEST_F(DesignersDays, WhatIsDiscoveredKeepsNobodysFingers) {
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(Until([] { return FindSceneView("worldmap.mapscene") && !scenestack.IsChanging(); }));
    const auto map = Maps().GetMapConfig(Maps().GetMapID());
    for (const auto& [id, entry] : map->build)
        if (entry.radius == 4 && !OneRecord("building", {{"tmplId", entry.id}})) {
            World().Add("building", {{"tmplId", entry.id}, {"status", 0}});
            break;
        }
    SyncWorld();
    Step(0.5);
    EXPECT_TRUE(Until([] { return !IsTouchLocked(); }, 20));
}

TEST_F(DesignersDays, WhoLogsInAgainSeesHisCity) {
    auto& login = GetManager<LoginManager>();
    login.DoDisConnect();
    Step(1);
    login.loginSta = Sta_LsAllocate;
    login.Connect("127.0.0.1", server.Port());
    login.Login(account, server.password);
    EXPECT_TRUE(Until([] { return FindSceneView("city.uicity") || FindSceneView("worldmap.mapscene"); }, 30));
}
