// The chests that places of a week's devotion ranking earn.
#pragma once
#include <string>

#include "rules/social/alliancemanager.h"

// "4-10"; the last band of all ends with the alliance's last member, or has no end.
std::string PlacesOf(const DevoteBand& band, int64_t members, bool hasEnd);
void OpenDevoteRewards(int64_t level, int64_t place);  // over the running scene, at that place
