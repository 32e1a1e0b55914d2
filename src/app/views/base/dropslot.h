// A reward in a layout's <ItemSlot>.
#pragma once
#include "app/models/drop/dropmanager.h"
#include "packages/mvc/scope.h"

struct DropSlot : Scope {
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<engine::Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};
    void Show(const Drop& drop, bool withName = false) const {
        lbName->SetVisible(withName);
        Drops().SetDrop(drop, {.icon = &*ndIcon, .amount = &*lbAmt, .name = withName ? &*lbName : nullptr, .quality = &*imgQuality});
    }
};

// Slots without a reward are hidden.
inline void ShowDrops(const Members<DropSlot>& slots, const DropList& drops, bool withNames = false) {
    for (int i = 1; i <= slots.Count(); ++i) {
        bool has = i <= std::ssize(drops);
        slots[i].Root().SetVisible(has);
        if (has) slots[i].Show(drops[static_cast<size_t>(i) - 1], withNames);
    }
}
