// Where the boxes of a season's treasure lie.
#pragma once
#include "devserver/lord.h"

namespace dev {

void RenewTreasure(Lord& lord);                                  // his, at midnight
void LoseTreasures(World& season, int64_t city, int64_t holder);  // of others than who holds the city now

}  // namespace dev
