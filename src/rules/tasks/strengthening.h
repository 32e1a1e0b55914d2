// What helps a lord whose army is too weak. It is decided here; each screen tells where that stands, so that the hand, which one of them
// sends on, is expected in the next.
#pragma once
#include <cstdint>

struct Help {
    enum Way {
        None,
        CallBack,  // a team, from the dead or from his wall
        Fill,  // a team, with those who wait at home
        Rise,  // a team, to the level that its soldiers' types have
        Lead,  // a team, by a better hero
        Arm,  // a hero, with what lies in the bag
        Teach,  // a hero, with books
        Raise,  // a type of soldiers
        Recruit,  // more of a type
        Promote,  // a type to the next rank, once he has the soldierium that it takes
        Earn,  // what these cost
        Await  // those who are in training
    } way = None;
    int64_t whom = 0;  // that team, hero or type
    explicit operator bool() const { return way != None; }
    bool operator==(const Help&) const = default;
};

struct Trial {  // before him, and what his records don't tell of it
    int64_t place = 0;  // whose guards he has to beat (rules/world/guards.h)
    bool wasBeaten = false;  // in his last fight
    int64_t saved = 0;  // a currency that he needs for something else
};
Help HelpFor(const Trial& trial);  // none where he wins anyway
Help SoldiersFor(const Trial& trial);  // and until they have come, what else helps
Help HelpBefore(int64_t place);  // what he can do at once before a hopeless fight there

// Whoever the guards are: that team, hero or type; 0: it helps nobody now. So many of his teams have to fight, the best first.
int64_t WhomHelps(Help::Way way, int64_t saved = 0, size_t teams = SIZE_MAX);
