// Tiredness of war teams: it goes point by point, or at once with an item.
#pragma once
#include "app/models/support/records.h"
#include "engine/node.h"

int64_t TiredPoints(const Record& team);  // 0 for a rested one
// Asks the player how many items he uses.
void ClearTiredness(engine::Node& owner, const RecordPtr& team);
