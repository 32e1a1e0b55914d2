// Times of the season's events, from "war/warcampaignactivitytime". Each lasts one hour.
#pragma once
#include <cstdint>

int64_t NextStartOfEvent(int64_t type);  // `type` is a WAR_ACTIVITY_TYPE; 0 if it never takes place
int64_t EndOfEvent(int64_t type);        // 0 if it isn't running
