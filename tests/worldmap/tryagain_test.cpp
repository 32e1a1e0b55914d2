// After a fight on the world map with many losses, a guide shows once that the player can repeat the fight.
#include "record/army.h"
#include "record/guide.h"
#include "support/screentexts.h"
#include "worldmap/traveller.h"

struct TryAgain : Traveller {
    void SetUp() override {
        Traveller::SetUp();
        World().Add<record::lsTempData>({.type = 5, .param = 7});  // new players have this record
        for (auto* stack : World().All<record::teamsoldier>()) stack->Set({.amount = 2});
        SyncWorld();
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
        Step(4);
    }
    bool HandPoints() { return Shows("guide.uiguidetask"); }
};

TEST_F(TryAgain, IsProposedOnceAfterACostlyFight) {
    constexpr int64_t outpost = 1051001;
    Visit(outpost, "worldmap.ui.hintoutpost");
    FinishFight();
    ASSERT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); }));
    Step(1);
    TakeScreenshot("tryagain_told");
    for (int i = 0; i < 5 && Shows("plot.uiplot"); ++i) Tap("plotMask"), Step(1);
    ASSERT_TRUE(RunUntil([&] { return HandPoints(); }));
    Step(1);
    TakeScreenshot("tryagain");
    Tap("btnSwitch");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnStart") && !scenestack.IsChanging(); }));
    Step(1);
    EXPECT_FALSE(HandPoints());
    Tap("btnStart");
    for (int i = 0; i < 120 && !(Shows("btnSwitch") && Shows("btnClose")); ++i) Step(1);
    Step(1);
    EXPECT_FALSE(Shows("plot.uiplot") || HandPoints()) << "the advice is given only once";
    Tap("btnClose");
}
