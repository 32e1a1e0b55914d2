#pragma once
#include "engine/node.h"
#include "record/names/army.h"
#include "rules/army/tiredness.h"
#include "rules/records/records.h"

// Asks how many items to use, and uses them to reduce the team's tiredness.
void ClearTiredness(engine::Node& owner, const PtrTo<record::team>& team);
