// How a season ends for a lord.
#pragma once
#include "devserver/server.h"

namespace dev {

namespace SeasonResult {
enum : int64_t { First = 1, Upper = 2, Lower = 3, Fallen = 4 };  // results of a country
}

// Stores the result that the player will be shown. The lord leaves the war afterwards.
void EndSeasonFor(Lord& lord, int64_t result, int64_t score);

}  // namespace dev
