// Sends the request that turns barrack items into soldierium. Asks for no confirmation.
#pragma once
#include <functional>
#include <vector>

struct ItemAmount {
    int64_t tmplId, amount;
};

void DecomposeItems(const std::vector<ItemAmount>& items, std::function<void()> done = nullptr);
