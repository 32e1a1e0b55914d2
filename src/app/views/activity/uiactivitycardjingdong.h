// An activity in which players collect a set of pieces and exchange it for a gift card.
#pragma once
#include <cstdint>

bool IsCostItem(int64_t item);  // whether the item is a piece of the running exchange
