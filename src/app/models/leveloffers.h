// What happens when the lord's level rises: a report to the channel, and sometimes an offer.
#pragma once
#include <cstdint>

#include "script/value.h"

enum class LevelOffer : int { None, MonthlyCard, GrowPlan };
void PopCardView(int64_t oldLevel, int64_t newLevel);  // prepares an offer for certain levels
LevelOffer PendingOffer();
// Shows the prepared offer if a map or the home city is on the screen. Returns the popup, or nil.
script::Value PopActivityTypeView();
