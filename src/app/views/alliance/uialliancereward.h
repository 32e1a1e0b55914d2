// Chests for the places in the weekly devotion ranking.
#pragma once
#include <string>

#include "rules/social/alliancemanager.h"

// Text such as "4-10". The last band has no upper bound: it is shown up to
// `members` with `hasEnd`, otherwise as "31+".
std::string PlacesOf(const DevoteBand& band, int64_t members, bool hasEnd);
void OpenDevoteRewards(int64_t level, int64_t place);  // opens the popup at the page with that place
