// Checks that the first week of a lord who plays alone stays within wide bounds. bench_pace measures three
// weeks (docs/pace.md).
#include "bench/pace/weeks.h"
#include "devserver/servertest.h"

TEST_F(ServerTest, TheFirstWeekKeepsItsPace) {
    std::vector<pace::Day> days;
    pace::Fights fights;  // fights from the fourth day on
    int goals = 0, metBefore = 0;
    pace::SimulateLife(pace::eager, 7, 1, {.isAlone = true}, clock, [&](const pace::Day& day) {
        days.push_back(day);
        goals += day.goals, metBefore += day.metBefore;
        if (day.number > 3) fights += day.lands;
    });
    const pace::Day &third = days[2], &last = days.back();
    EXPECT_LE(third.lands.dear + third.lands.lost, 4) << "few fights of the first days are costly or lost";
    EXPECT_GT(third.places, 20);
    EXPECT_GT(last.places, third.places + 8) << "more lands open after the third day";
    EXPECT_LT(last.places, 130) << "the lands can't all be conquered in a week";
    EXPECT_GT(last.level, 17);
    EXPECT_LT(last.level, 25);
    EXPECT_GT(fights.All(), 30);
    EXPECT_GT(fights.dear + fights.lost, 0) << "some fights cost something";
    EXPECT_LT(3 * (fights.dear + fights.lost), fights.All());
    EXPECT_GT(goals, 10);
    EXPECT_LT(metBefore, 10);
    for (double store : last.stores)
        EXPECT_LT(store, 4) << "stores don't pile up, since there is something to spend them on";
}
