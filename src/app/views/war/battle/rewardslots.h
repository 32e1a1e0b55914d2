// Rewards in the slots of a row; those left over stay hidden.
#pragma once
#include "app/models/drop/dropmanager.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

struct RewardSlot : Scope {
    Member<engine::Node> ndIcon{*this, "ndIcon"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
    Maybe<engine::Node> imgQuality{*this, "imgQuality"}, itemQuality{*this, "itemQuality"};
};

inline void ShowRewards(const Members<RewardSlot>& slots, const DropList& drops) {
    for (int i = 1; i <= slots.Count(); ++i) {
        const RewardSlot& slot = slots[i];
        const auto index = static_cast<size_t>(i) - 1;
        slot.Root().SetVisible(index < drops.size());
        if (index >= drops.size()) continue;
        engine::Node* quality = slot.imgQuality    ? &*slot.imgQuality
                                : slot.itemQuality ? &*slot.itemQuality
                                                   : nullptr;
        Drops().SetDrop(drops[index], {.icon = &*slot.ndIcon, .amount = &*slot.lbAmt, .quality = quality});
    }
}
