// Decides how a player can strengthen an army that is too weak. The screens use it to tell guides where to
// point, so that the pointing hand leads from one screen to the next.
#pragma once
#include <cstdint>

struct Improvement {
    enum Way {
        None,
        CallBack,  // revive a team, or call it back from the castle's wall
        FillTeam,  // fill up a team from the reserve
        RaiseStack,  // raise a team's soldiers to the level of their types
        ReplaceHero,
        EquipHero,  // give a hero equipment from the bag
        TeachHero,  // give a hero items with experience
        RaiseType,  // raise the level of a soldier type
        Recruit,  // train more soldiers of a type
        Promote,  // raise a soldier type to the next rank, after getting the soldierium for it
        EarnCurrency,  // earn the currencies for training soldiers
        AwaitTraining
    } way = None;
    int64_t targetId = 0;  // id of the team, hero or soldier type
    explicit operator bool() const { return way != None; }
    bool operator==(const Improvement&) const = default;
};

struct UpcomingFight {
    int64_t place = 0;  // place whose guards must be beaten (rules/world/guards.h)
    bool wasBeaten = false;  // the player lost the last fight
    int64_t reservedCurrency = 0;  // currency that the player needs for something else
};
Improvement ImprovementFor(const UpcomingFight& fight);  // none if the player will probably win anyway
// How the player can get more soldiers. While soldiers are being trained, any other improvement.
Improvement WayToGetSoldiers(const UpcomingFight& fight);
// What the player can do immediately before a hopeless fight at this place.
Improvement ImprovementBeforeFight(int64_t place);

// The team, hero or soldier type that `way` can strengthen now, even if no fight requires it; 0 if none. Only
// the player's best `teams` teams are considered.
int64_t FindImprovementTarget(Improvement::Way way, int64_t reservedCurrency = 0, size_t teams = SIZE_MAX);
