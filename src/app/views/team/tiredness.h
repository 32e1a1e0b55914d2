#pragma once
#include "engine/node.h"
#include "rules/army/tiredness.h"
#include "rules/records/records.h"

// Asks the player how many items he uses.
void ClearTiredness(engine::Node& owner, const RecordPtr& team);
