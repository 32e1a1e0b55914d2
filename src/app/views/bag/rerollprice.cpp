#include "app/views/bag/rerollprice.h"

#include "config/equipment.h"
#include "rules/economy/itemmanager.h"

namespace {

void AddCosts(CostList& all, const script::Table& added, int times) {
    if (!added || times == 0) return;
    for (const Cost& cost : ReadCosts(added)) {
        auto same = std::find_if(all.begin(), all.end(), [&](const Cost& each) {
            return each.type == cost.type && each.param == cost.param;
        });
        if (same == all.end()) same = all.insert(all.end(), {cost.type, cost.param, 0});
        same->value += cost.value * times;
    }
}

}  // namespace

RerollPrice PriceOfReroll(int64_t grade, int locked, int attributes) {
    RerollPrice price;
    config::attributereroll row = Items().GetEquipRandExAttrTemplate(grade);
    if (!row) return price;
    AddCosts(price.costs, row.cost(), 1);
    AddCosts(price.costs, row.lockCost(), locked);
    price.allLocked = row.lockCost() && attributes > 0 && locked == attributes;
    return price;
}
