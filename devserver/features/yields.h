// What a lord's buildings and fields have produced and the lord hasn't collected yet.
#pragma once
#include "devserver/server.h"

namespace dev {

// Counts the city's yield up to now and returns its "calcore". If the lord owes more than that, there is nothing to collect before its `refreshTime`.
Row& CountYield(Lord& lord, int64_t currency);
void CountField(Lord& lord, Row& respoint);

}  // namespace dev
