// What a lord's buildings and fields have made, until somebody fetches it.
#pragma once
#include "devserver/server.h"

namespace dev {

// What waits in the city, counted up to now: a "calcore". Who owes more than that has nothing until its `refreshTime`.
Row& CountYield(Lord& lord, int64_t currency);
void CountField(Lord& lord, Row& respoint);

}  // namespace dev
