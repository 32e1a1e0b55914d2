// What players buy with real money.
#pragma once
#include "devserver/server.h"

namespace dev {
void DeliverProduct(Session& session, int64_t product);
}
