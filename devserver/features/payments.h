// What players buy with real money.
#pragma once
#include "devserver/server.h"

namespace dev {
void DeliverProduct(Lord& lord, int64_t product);

// An order is made, paid and delivered, each once, whether its buyer is there or not and whatever happens to the server between.
std::string MakeOrder(Realm& realm, int64_t buyer, int64_t product, int64_t cents);  // its name, for shops; "" when nobody sells that
void PayOrderNamedIn(Realm& realm, const std::string& notice);
// Accounts that have paid in the earlier world of this file get it back in the new realm, once.
void RememberPurchases(Realm& realm, const std::string& earlierWorld);
void GiveBack(Lord& lord, int64_t product);  // bought on an earlier server: it counts for nothing here
}  // namespace dev
