// The season's events.
#pragma once
#include "devserver/server.h"
#include "record/warmap.h"

namespace dev {

void CountInEvents(Lord& lord, const std::string& deed, int64_t amount, int64_t city);  // a deed of the lord
void CountLostDevotion(Lord& lord, int64_t amount, int64_t city);  // devotion earned in a lost city

// Small cities without a battle or an event.
std::vector<record::warcity*> QuietVillages(RealmView& season, const record::warcity::Fields& which = {});
// A random row; null if there are none.
template <class Kind>
Kind* RandomRow(Realm& realm, const std::vector<Kind*>& rows) {
    return rows.empty() ? nullptr : realm.RandomOf(rows);
}

}  // namespace dev
