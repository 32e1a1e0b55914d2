// Items and forge rows drawn into nodes that a screen gives.
#pragma once
#include "app/views/base/drawnodes.h"

void SetItemInfo(int64_t id, const std::string& amount, const ItemNodes& nodes);  // or equipment
void SetForgeInfo(int64_t index, const ItemNodes& nodes);
