// Tiredness of war teams: it goes point by point, or at once with an item.
#pragma once
#include "engine/node.h"
#include "rules/records/records.h"

int64_t TiredPoints(const Record& team);  // 0 for a rested one
// Asks the player how many items he uses.
void ClearTiredness(engine::Node& owner, const RecordPtr& team);
