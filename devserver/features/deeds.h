// Deeds of lords for their country, and the rewards.
#pragma once
#include "devserver/server.h"

namespace dev {

// Counts a deed of "liveness/livenessdeed" or "war/wartask": "win" and "lose" (a team's fight in a city or at
// a gate), "city" (a city for which the lord fought was taken), "assassination", "barrier", "castellan",
// "donation", "box", "wish", "chest". It raises the lord's liveness and counts for the season's tasks and
// running events. `city` is where it happened. Does nothing outside the war.
void CountDeed(Lord& lord, const std::string& deed, int64_t amount = 1, int64_t city = 0);

// Gives devotion that was earned in `city`.
void EarnSeasonDevotion(Lord& lord, int64_t amount, int64_t city = 0);
void HandleOwnerChange(RealmView& season, int64_t country,
                       // Call it after a city has changed hands; country 0: the city is unowned now.
                       int64_t city);
void CountCityTask(RealmView& season, int64_t country);  // counts a conquest for the country's tasks

}  // namespace dev
