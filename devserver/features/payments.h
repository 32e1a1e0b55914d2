// What players buy with real money.
#pragma once
#include "devserver/server.h"

namespace dev {
void DeliverProduct(Lord& lord, int64_t product);

// An order is made, paid and delivered, each once, whether its buyer is there or not and whatever happens to the server between.
std::string MakeOrder(Realm& realm, int64_t buyer, int64_t product, int64_t cents);  // its name, for shops; "" when nobody sells that
void PayOrderNamedIn(Realm& realm, const std::string& notice);
// Accounts that have paid in the earlier world, or in one before it, get it back in the next one, once.
void RememberPurchases(Realm& next, Realm& earlier);
void GiveBack(Lord& lord, int64_t product);  // bought on an earlier server: it counts for nothing here
}  // namespace dev
