// What players buy with real money.
#pragma once
#include "devserver/server.h"

namespace dev {
void DeliverProduct(Lord& lord, int64_t product);
}
