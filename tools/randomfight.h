#pragma once
#include "battle/fight.h"

// Creates a fight with random teams, levels, skills and board from the game's data. The same seed
// always gives the same fight.
battle::FightSetup RandomFight(uint32_t seed, battle::CombatTables& tables);
