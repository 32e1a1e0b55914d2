// The boxes of a season's treasure.
#pragma once
#include "devserver/lord.h"

namespace dev {

void RenewTreasure(Lord& lord);  // the lord's boxes, at midnight
void LoseTreasures(RealmView& season, int64_t city, int64_t holder);  // call it when the country `holder` takes the city from another one

}  // namespace dev
