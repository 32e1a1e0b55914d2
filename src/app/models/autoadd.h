#pragma once
#include "app/controls/askserver.h"
#include "rules/records/records.h"

// Asks for the soldiers that TeamManager::PlanAutoAdd finds for the teams.
void DoTeamAutoAdd(const RecordList& teams, Agreed filled = nullptr);
