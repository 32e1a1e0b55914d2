#include "app/views/war/country/rewardslots.h"

#include "app/controls/usedplaces.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/dropwidgets.h"

void RewardSlot::Show(const Drop& drop) const {
    Root().SetVisible(true);
    const engine::NodePtr quality = FindQualityNode(Root()), many = FindAmountBackground(Root());
    SetDrop(drop, {.icon = &*ndIcon,
                   .amount = &*lbAmt,
                   .name = lbDrop ? &*lbDrop : nullptr,
                   .quality = quality.get(),
                   .many = many.get()});
    ShowDropStars(Root(), drop);
}

void ShowRewards(const Members<RewardSlot>& slots, const DropList& drops) {
    ShowInPlaces(slots, drops, [](RewardSlot& slot, const Drop& drop) { slot.Show(drop); });
}
