// Layouts with additional words around a value.
#include "app/controls/hintbase.h"
#include "config/equipment.h"
#include "designer/designersworld.h"
#include "record/city.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/itemmanager.h"
#include "rules/records/records.h"

using DesignersLabels = DesignersWorld;

TEST_F(DesignersLabels, LabelsKeepTheTextAroundValues) {
    AppStatic->createViewAs<HintBase>("bag.uihintartifactchart", Items().GetItemTemplate(5104))
        ->ShowHint({400, 320});
    Step(0.3);
    EXPECT_TRUE(Text("lbAttr_1").starts_with("+ ")) << Text("lbAttr_1");
    EXPECT_EQ(Text("lbAmt"), "x1");
    TakeScreenshot("labels_drawing");

    World().Add<record::homebuilding>({.tmplId = 129, .level = 8});  // the smithy
    SyncWorld();
    Open("bag.uitreasureengraved");
    Step(0.3);
    EXPECT_EQ(Text("btEngrave"), "[石头镌刻]");

    auto& castle = World().FindOrThrow<record::raidtarget>();
    castle.Set({.invValidTime = ServerTime() + 3590});
    SyncWorld();
    Open("raid.uiinvestigate", castle.targetPlayerSite());
    Step(0.3);
    EXPECT_EQ(Text("lbAge"), "(刚刚)");

    World().FindOrThrow<row::dsplayerinfo>({.infoPlayerId = PlayerId()}).Set({.warLevel = 2});
    SyncWorld();
    Find("raid.uiinvestigate").RemoveFromParent();
    Open("player.uiplayerprofile");
    Step(0.3);
    EXPECT_TRUE(Text("lbTarget").ends_with("!")) << Text("lbTarget");
}
