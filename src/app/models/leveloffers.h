// What a rise of the lord's level brings: a report to the channel and now and then an offer.
#pragma once
#include <cstdint>

#include "script/value.h"

enum class LevelOffer : int { None, MonthlyCard, GrowPlan };
void PopCardView(int64_t oldLevel, int64_t newLevel);  // arms an offer
LevelOffer ArmedOffer();
// Shows the armed offer when a map is on screen; the popup, or nil.
script::Value PopActivityTypeView();
