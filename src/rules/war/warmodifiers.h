// Changes to a team in a fight of the war, in addition to its own skills: tiredness, location, and bonuses
// from country and fiefs.
#pragma once
#include <cstdint>

#include "script/value.h"

struct FightContext {
    int64_t cityId = 0, countryId = 0;  // where the team fights, and the team's country (0: none)
    bool defends = false, isMonster = false;
    int64_t tired = 0;  // tiredness in points
};
// `team` is a TeamInfo. If `isPlayers` is set, bonuses from the current player's fiefs and chariots and their
// country's inspiration are added. It must be false for garrisons.
void AddWarModifiers(const script::Table& team, const FightContext& context, bool isPlayers);
