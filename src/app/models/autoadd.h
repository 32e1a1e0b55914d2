#pragma once
#include "base/kept.h"
#include "rules/records/records.h"

// Requests the soldiers that TeamManager::PlanAutoAdd finds for the teams. `filled` runs
// when their records have arrived.
void DoTeamAutoAdd(const RecordList& teams, Kept<void()> filled = nullptr);
