#include "app/views/war/country/rewardslots.h"

#include "app/views/base/dropcell.h"
#include "app/views/base/dropwidgets.h"

void RewardSlot::Show(const Drop& drop) const {
    Root().SetVisible(true);
    const engine::NodePtr quality = QualityOf(Root()), many = AmountGroundOf(Root());
    SetDrop(drop, {.icon = &*ndIcon,
                   .amount = &*lbAmt,
                   .name = lbDrop ? &*lbDrop : nullptr,
                   .quality = quality.get(),
                   .many = many.get()});
    ShowStarsOf(Root(), drop);
}

void ShowRewards(const Members<RewardSlot>& slots, const DropList& drops) {
    for (int i = 1; i <= slots.Count(); ++i) {
        bool used = static_cast<size_t>(i) <= drops.size();
        slots[i].Root().SetVisible(used);
        if (used) slots[i].Show(drops[static_cast<size_t>(i) - 1]);
    }
}
