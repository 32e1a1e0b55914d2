// The boxes of a season's treasure.
#pragma once
#include "devserver/lord.h"

namespace dev {

void RenewTreasure(Lord& lord);  // call it at midnight: places the lord's next box and allows the next wish
// Call it when the country `holder` takes the city from another one.
void LoseTreasures(RealmView& season, int64_t city, int64_t holder);

}  // namespace dev
