// What is renewed for a lord at midnight.
#pragma once
#include "devserver/lord.h"

namespace dev {

void RenewLiveness(Lord& lord);

}  // namespace dev
