// Sends the request that turns barrack items into soldierium. Asks for no confirmation.
#pragma once
#include <vector>

#include "base/kept.h"

struct ItemAmount {
    int64_t tmplId, amount;
};

void DecomposeItems(const std::vector<ItemAmount>& items, Kept<void()> done = nullptr);
