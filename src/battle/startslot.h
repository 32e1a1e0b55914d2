// Where a stack starts: on the slot that it wants, or else on the first free one.
#pragma once
#include "battle/map.h"

namespace battle {

// 0: none is left.
template <typename IsFree>
int StartSlot(int wanted, const IsFree& isFree) {
    constexpr int last = static_cast<int>(MAP_INIT_POS.size());
    if (wanted >= 1 && wanted <= last && isFree(wanted)) return wanted;
    for (int slot = 1; slot <= last; ++slot)
        if (isFree(slot)) return slot;
    return 0;
}

}  // namespace battle
