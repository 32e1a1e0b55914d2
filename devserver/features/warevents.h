// The season's events.
#pragma once
#include "devserver/server.h"

namespace dev {

void CountInEvents(Lord& lord, const std::string& deed, int64_t amount, int64_t city);  // a deed of his
void CountLostDevotion(Lord& lord, int64_t amount, int64_t city);                       // won in a ruin

std::vector<Row*> QuietVillages(World& season, const Fields& which = {});  // small cities at peace where nothing is on
Row* ByLot(Realm& realm, const std::vector<Row*>& rows);                   // none of none

}  // namespace dev
