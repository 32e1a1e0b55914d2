#pragma once
#include <cstdint>

void BuyActPoint(int64_t currency);  // asks for confirmation first
