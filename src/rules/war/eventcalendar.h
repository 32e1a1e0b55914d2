// When the season's events come: "war/warcampaignactivitytime", an hour each.
#pragma once
#include <cstdint>

int64_t NextStartOfEvent(int64_t type);  // one of WAR_ACTIVITY_TYPE; 0: it never comes
int64_t EndOfEvent(int64_t type);        // 0: it doesn't run now
