// Costs of soldiers, and refunds.
#pragma once
#include "record/names/army.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/records/record.h"

// Price of training soldiers. It is reduced in the later stages of a season.
CostList TrainingPrice(int64_t tmplId, int64_t level, int64_t amount);
// How many soldiers the player can train with one order. Ignores the price reduction in a season's later
// stages.
int64_t AffordableSoldierCount(int64_t tmplId, int64_t level);
// Costs of raising soldiers from a lower level.
CostList LevelRaisePrice(int64_t tmplId, int64_t from, int64_t to, int64_t amount);
// Duration of a training order. Soldiers that the recruiting office has prepared take no time.
int64_t TrainingSeconds(int64_t tmplId, int64_t level, int64_t amount);
double TrainingSeconds(const PtrTo<record::trainsoldier>& batch);

// Refund for resetting a soldier type to its initial level or star. `reached` is the current level if
// `ofLevels` is set, otherwise the current star.
DropList ResetRefund(int64_t tmplId, int64_t reached, bool ofLevels);
