// What a lord has when he comes into the realm.
#pragma once
#include "devserver/lord.h"

namespace dev {

void BeginLife(Lord& lord);

}  // namespace dev
