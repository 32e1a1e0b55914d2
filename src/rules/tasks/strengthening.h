// Decides how a player can strengthen an army that is too weak. The screens use it to tell guides where to
// point, so that the pointing hand leads from one screen to the next.
#pragma once
#include <cstdint>

struct Help {
    enum Way {
        None,
        CallBack,  // revive a team, or call it back from the castle's wall
        Fill,  // fill up a team from the reserve
        RaiseStack,  // raise a team's soldiers to the level of their types
        Lead,  // give a team a better hero
        Arm,  // give a hero equipment from the bag
        Teach,  // give a hero items with experience
        RaiseType,  // raise the level of a soldier type
        Recruit,  // train more soldiers of a type
        Promote,  // raise a soldier type to the next rank, after getting the soldierium for it
        Earn,  // earn the currencies for training soldiers
        Await  // wait for soldiers in training
    } way = None;
    int64_t whom = 0;  // id of the team, hero or soldier type
    explicit operator bool() const { return way != None; }
    bool operator==(const Help&) const = default;
};

struct UpcomingFight {  // the fight that the player faces
    int64_t place = 0;  // place whose guards must be beaten (rules/world/guards.h)
    bool wasBeaten = false;  // the player lost the last fight
    int64_t saved = 0;  // currency that the player needs for something else
};
Help HelpFor(const UpcomingFight& trial);  // none if the player will probably win anyway
Help SoldiersFor(const UpcomingFight& trial);  // more soldiers; while they are being trained, any other help
Help HelpBeforeFight(
    int64_t place);  // what the player can do immediately before a hopeless fight at this place

// The team, hero or soldier type that `way` can strengthen now, even if no fight requires it; 0 if none. Only
// the player's best `teams` teams are considered.
int64_t WhomToStrengthen(Help::Way way, int64_t saved = 0, size_t teams = SIZE_MAX);
