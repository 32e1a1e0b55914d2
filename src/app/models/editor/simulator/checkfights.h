// Fights between check teams on a field that reads each template only once while the program runs.
#pragma once
#include "app/models/combat/combatmanager.h"

void ResetCombatField();  // gives the simulator such a field, with its map

// A team at the levels that balance checks use.
battle::TeamInfoPtr ReadBalanceTeam(const script::Table& team);
// Runs the fight at once. After an error the fight is repeated with its whole log.
battle::RESULT tryCombat(const battle::TeamInfoPtr& attack, const battle::TeamInfoPtr& defence);

// Shows a fight between the teams in "testteam/<name>.lua" that the simulator's army settings name.
void ShowTestBalanceFight();
