// Purchases with real money.
#pragma once
#include "devserver/server.h"

namespace dev {
void DeliverProduct(Lord& lord, int64_t product);

// Creates an order, which is paid and delivered exactly once, even if the buyer is offline or the server
// stops in between. Returns the order's name for the shop, or "" if the product isn't sold for that price.
std::string MakeOrder(Realm& realm, int64_t buyer, int64_t product, int64_t cents);
void PayOrderNamedIn(Realm& realm, const std::string& notice);
// Copies the purchases of the earlier world and of those before it. Each account gets them back
// in the next world, once.
void RememberPurchases(Realm& next, Realm& earlier);
// Delivers a purchase of an earlier world again; it doesn't count as a payment in this one.
void DeliverAgain(Lord& lord, int64_t product);
}  // namespace dev
