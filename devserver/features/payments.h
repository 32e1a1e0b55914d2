// What players buy with real money.
#pragma once
#include "devserver/server.h"

namespace dev {
void DeliverProduct(Lord& lord, int64_t product);
void GiveBack(Lord& lord, int64_t product);  // bought on an earlier server: it counts for nothing here
}
