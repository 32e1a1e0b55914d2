// Fights that requests of other features begin.
#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "devserver/server.h"
#include "rules/economy/droptypes.h"

namespace dev {

struct Fight {
    int source = 1;              // CombatSource_...
    int map = 1;                 // board
    std::vector<int64_t> teams;  // of "config/combatteam/"
    int64_t monsterLevel = 0;    // they rise to it; 0: as they are
    double seconds = 180;        // a round
    int64_t seed = 0;            // 0: by the clock
    std::function<void(Lord&)> won = nullptr;
};
// The client prepares it, fights it and tells how it went; a win brings a little silver.
void StartFight(Lord& lord, const Fight& fight);

// A fight that the client has set up itself, with soldiers that are only lent. `ended` gives its rewards.
void ExpectFight(Lord& lord, std::function<DropList(Lord&, bool won)> ended);
int64_t NewSeed(const Lord& lord);

}  // namespace dev
