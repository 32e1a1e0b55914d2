// Where the boxes of a season's treasure lie.
#pragma once
#include "devserver/lord.h"

namespace dev {

void RenewTreasure(Lord& lord);                                  // his, at midnight
void LayTreasure(World& season, Row& country);                   // that of its lords, in another of its cities
void LoseTreasures(World& season, int64_t city, int64_t holder);  // of others than who holds the city now

}  // namespace dev
