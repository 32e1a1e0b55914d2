// What lords do for their country, and what it brings them.
#pragma once
#include "devserver/server.h"

namespace dev {

// A deed of "liveness/livenessdeed" or "war/wartask": "win" and "lose" (a team's fight in a city or at a gate), "city" (one that he
// fought for was taken), "assassination", "barrier", "castellan", "donation", "box", "wish", "chest". It raises his liveness, goes on
// with the season's tasks and counts in the events that run. `city`: where he did it. Beside the war nothing happens.
void Did(Lord& lord, const std::string& deed, int64_t amount = 1, int64_t city = 0);

void Devote(Lord& lord, int64_t amount, int64_t city = 0);      // devotion that he earned, there
void CountryTook(World& season, int64_t country, int64_t city);  // it has its new holder already; 0: nobody took it
void CountCityTask(World& season, int64_t country);              // of the country's tasks

}  // namespace dev
