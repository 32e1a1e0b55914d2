#include "app/models/drop/dropwidgets.h"
#include "app/views/war/country/rewardslots.h"

void RewardSlot::Show(const Drop& drop) const {
    Root().SetVisible(true);
    SetDrop(drop, {.icon = &*ndIcon, .amount = &*lbAmt, .quality = &*imgQuality});
}

void ShowRewards(const Members<RewardSlot>& slots, const DropList& drops) {
    for (int i = 1; i <= slots.Count(); ++i) {
        bool used = static_cast<size_t>(i) <= drops.size();
        slots[i].Root().SetVisible(used);
        if (used) slots[i].Show(drops[static_cast<size_t>(i) - 1]);
    }
}

DropList ReadNumberedDrops(const script::Table& row, const char* type, const char* param,
                           const char* amount) {
    DropList drops;
    constexpr int most = 12;
    for (int i = 1; i <= most; ++i) {
        std::string number = std::to_string(i);
        if (int64_t kind = row.Int(type + number))
            drops.emplace_back(kind, row.Int(param + number), row.Number(amount + number));
    }
    return drops;
}
