#include "designer/designersworld.h"

using DesignersSeason = DesignersWorld;

TEST_F(DesignersSeason, TabsStandInTheirOrderWithoutGaps) {
    Open("war.season.uiseason");
    Step(0.3);
    Shot("season_tabs");
    EXPECT_FALSE(Shows("btTab_8"));
    float y = Find("btTab_1").Position().y;
    for (const char* next : {"btTab_9", "btTab_2", "btTab_3", "btTab_4", "btTab_6", "btTab_7"})
        EXPECT_EQ(Find(next).Position().y, y -= 75) << next;
    EXPECT_GT(y, 0);
    Tap("btTab_6");
    EXPECT_TRUE(Shows("war.season.uiwartreasure")) << "though there is no fifth";
}
