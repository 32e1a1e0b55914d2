// Records store small sets as bit masks. Number 1 is the lowest bit.
#pragma once
#include <cstdint>

constexpr bool HasBit(int64_t set, int64_t number) {
    return number >= 1 && number <= 63 && (set >> (number - 1) & 1);
}
