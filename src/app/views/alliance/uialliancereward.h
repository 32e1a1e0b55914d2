// Chests for the ranks in the weekly devotion ranking.
#pragma once
#include <string>

#include "rules/social/alliancemanager.h"

// Returns the places of a band as text, such as "4-10". The last band has no upper bound: with `hasEnd` the
// text ends at `members` ("31-50"), otherwise it is "31+".
std::string RankRangeText(const DevotionRankRange& band, int64_t members, bool hasEnd);
void OpenDevoteRewards(int64_t level, int64_t place);  // opens the popup at the page with that place
