// Soldiers that stand in no team.
#pragma once
#include "devserver/rows.h"

namespace dev {

void AddReserve(World& world, int64_t tmplId, int64_t level, int64_t amount);
int64_t TakeReserve(World& world, int64_t tmplId, int64_t level, int64_t most);  // how many there were

}  // namespace dev
