// Records keep small sets as bits: number 1 is the lowest.
#pragma once
#include <cstdint>

constexpr bool HasBit(int64_t set, int64_t number) {
    return number >= 1 && number <= 63 && (set >> (number - 1) & 1);
}
