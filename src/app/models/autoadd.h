#pragma once
#include "base/kept.h"
#include "record/names/army.h"
#include "rules/records/records.h"

// Requests the soldiers that TeamManager::PlanAutoAdd finds for the teams. `filled` runs
// when their records have arrived.
void DoTeamAutoAdd(const PtrsTo<record::team>& teams, Kept<void()> filled = nullptr);
