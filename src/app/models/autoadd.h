#pragma once
#include <functional>

#include "rules/records/records.h"

// Asks for the soldiers that TeamManager::PlanAutoAdd finds for the teams; `filled` runs when they stand there.
void DoTeamAutoAdd(const RecordList& teams, std::function<void()> filled = nullptr);
