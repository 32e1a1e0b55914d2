#include "rules/economy/goods.h"

#include <cmath>

#include "config/shops.h"
#include "record/goods.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/shopmgr.h"

CostList GoodsPrice(const config::shopitem& goods, int64_t bought, int64_t units, double factor) {
    CostList costs;
    for (const config::goodsprice& price : goods.cost().Rows()) {
        double total = 0;
        for (int64_t unit = bought; unit < bought + units; ++unit)
            total += std::ceil((price.cyValue() + price.valueGrow() * static_cast<double>(unit)) * factor);
        costs.emplace_back(DROP_TYPE::Currency, price.cyType(), total);
    }
    if (costs.empty()) costs.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 0);
    return costs;
}

bool IsSoldOut(const config::shopitem& goods, int64_t bought) {
    const int64_t limit = goods.buyAmount();  // 0: none
    return limit > 0 && bought >= limit;
}

double ShopRefreshPrice(int64_t type) {
    const auto shop = OneRecord<record::shop>({.tmplId = type});
    const config::shop rule = Shops().GetShopTmpl(type);
    const int64_t last = shop ? shop->timeRefresh() : 0;
    const double times = shop && (last == 0 || IsToday(last)) ? shop->amount() : 0;
    return rule.refreshCost() + times * rule.refreshCostGrow();
}
