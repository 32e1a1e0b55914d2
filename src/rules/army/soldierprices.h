// Costs of soldiers, and refunds.
#pragma once
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/records/record.h"

// Reduced in the later stages of a season.
CostList TrainingPrice(int64_t tmplId, int64_t level, int64_t amount);
// How many soldiers the player can train with one order. Ignores the reduction of later stages.
int64_t SoldiersToAfford(int64_t tmplId, int64_t level);
// Costs of raising soldiers from a lower level.
CostList RisePrice(int64_t tmplId, int64_t from, int64_t to, int64_t amount);
// Soldiers that the recruiting office has prepared take no time.
int64_t TrainingSeconds(int64_t tmplId, int64_t level, int64_t amount);
double TrainingSeconds(const RecordPtr& batch);  // for a "trainsoldier" record

// Refund for resetting a soldier type from this level (`ofLevels`) or star to its initial one.
DropList ResetReturns(int64_t tmplId, int64_t reached, bool ofLevels);
