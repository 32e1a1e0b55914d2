// Tiredness of war teams: it goes point by point, or at once with an item.
#pragma once
#include "rules/records/record.h"

int64_t TiredPoints(const Record& team);  // 0 for a rested one
bool IsTooTired(const Record& team);      // to act in the war
int TiredLevel(double points);            // how hard it weighs on its fights: 0 not at all, up to 6
