// What soldiers cost, and what of it comes back.
#pragma once
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/records/record.h"

CostList TrainingPrice(int64_t tmplId, int64_t level, int64_t amount);  // less in a season's later stages
int64_t SoldiersToAfford(int64_t tmplId, int64_t level);  // in one order, also without that reduction
CostList RisePrice(int64_t tmplId, int64_t from, int64_t to,
                   int64_t amount);  // of those who were trained at a lower level
int64_t TrainingSeconds(int64_t tmplId, int64_t level,
                        int64_t amount);  // without those whom the recruiting office holds ready
double TrainingSeconds(const RecordPtr& batch);  // of the whole "trainsoldier"

// For taking a type back from this level, or star, to its first.
DropList ResetReturns(int64_t tmplId, int64_t reached, bool ofLevels);
