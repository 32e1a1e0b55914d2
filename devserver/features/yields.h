// What a lord's buildings and fields have produced and the lord hasn't collected yet.
#pragma once
#include "devserver/server.h"
#include "record/names/world.h"
#include "row/names/city.h"

namespace dev {

// Counts the city's yield up to now and returns the "calcore" row with it. If the lord owes more than the
// yield, there is nothing to collect before the row's `refreshTime`.
row::calcore& UpdateYield(Lord& lord, int64_t currency);
void UpdateFieldYield(Lord& lord, record::respoint& respoint);

}  // namespace dev
