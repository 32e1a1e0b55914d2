// Players collect a set of pieces and exchange it for a gift card.
#pragma once
#include <cstdint>

bool IsCostItem(int64_t item);  // a piece of the exchange that runs now
