// Chooses the start slot of a stack: the wanted one if it is free, otherwise the first free one.
#pragma once
#include "battle/map.h"

namespace battle {

// Returns 0 when no slot is free.
template <typename IsFree>
int FindFreeStartSlot(int wanted, const IsFree& isFree) {
    constexpr int last = static_cast<int>(MAP_INIT_POS.size());
    if (wanted >= 1 && wanted <= last && isFree(wanted)) return wanted;
    for (int slot = 1; slot <= last; ++slot)
        if (isFree(slot)) return slot;
    return 0;
}

}  // namespace battle
