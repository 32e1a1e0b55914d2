// What a team carries into a fight of the war besides its own skills: its fatigue, where it stands, and what country and fiefs do for it.
#pragma once
#include <cstdint>

#include "script/value.h"

struct WarStand {
    int64_t cityId = 0, countryId = 0;  // where it fights, and for whom; 0: for nobody
    bool defends = false, isMonster = false;
    int64_t tired = 0;  // points
};
// `team` is a TeamInfo. Chariots and monuments are those of whoever asks, unless it is a garrison's.
void AddWarModifiers(const script::Table& team, const WarStand& stand, bool isPlayers);
