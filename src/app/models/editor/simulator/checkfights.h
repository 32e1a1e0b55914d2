// Fights between check teams on a field whose templates are read once in the whole run.
#pragma once
#include "app/models/combat/combatmanager.h"

void ResetCombatField();  // the simulator gets such a field, with its map

// A team at the levels at which balance is checked.
battle::TeamInfoPtr BalanceTeam(const script::Table& team);
// At once. A fight in which something goes wrong is fought again with its whole log.
battle::RESULT tryCombat(const battle::TeamInfoPtr& attack, const battle::TeamInfoPtr& defence);

// Shows a fight between the files "testteam/<name>.lua" that the simulator's army settings name.
void ShowTestBalanceFight();
