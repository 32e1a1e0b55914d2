#pragma once
#include "app/controls/askserver.h"
#include "rules/army/formation.h"

// Why teams stay short, and where that is mended.
void TellShort(Formation::Outcome outcome, const std::optional<Formation::Apart>& apart);
void TellApart(const Formation::Apart& apart);

// Asks for the soldiers that TeamManager::PlanAutoAdd finds for the teams.
void DoTeamAutoAdd(const RecordList& teams, Agreed filled = nullptr);
