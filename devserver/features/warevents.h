// The season's events.
#pragma once
#include "devserver/server.h"

namespace dev {

void CountInEvents(Lord& lord, const std::string& deed, int64_t amount, int64_t city);  // a deed of the lord
void CountLostDevotion(Lord& lord, int64_t amount, int64_t city);  // devotion earned in a lost city

// Small cities without a battle or an event.
std::vector<Row*> QuietVillages(RealmView& season, const Fields& which = {});
Row* RandomRow(Realm& realm, const std::vector<Row*>& rows);  // a random row; null if there are none

}  // namespace dev
