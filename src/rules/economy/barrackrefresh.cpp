#include "rules/economy/barrackrefresh.h"

#include <algorithm>

#include "config/shops.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/logicglobaldef.h"

namespace {
constexpr int64_t firstRefresh = 1483200000;
}

int64_t BarrackRefresh::GetPreRefreshTime(int64_t period) {
    int64_t passed = ServerTime() - firstRefresh, rest = passed % period;
    return ServerTime() - (rest < 0 ? rest + period : rest);
}

int64_t BarrackRefresh::GetNextRefreshTime(int64_t period) {
    int64_t former = GetPreRefreshTime(period);
    return former == ServerTime() ? former : former + period;
}

bool IsMonCardSale() {
    const std::vector<config::product>& cards = Activities().payments.MonthCards();
    return !cards.empty() && std::ranges::all_of(cards, [](const config::product& card) {
        const auto owned = LatestRecord<record::paydailyreward>({.tmplId = card.id()});
        return owned && IsInFuture(owned->endTime() + 1);
    });
}

double GoodsPriceFactor() {
    return IsMonCardSale() ? LogicGlobalDef.Number("BarrackBuyReduceByMonthlyCard") : 1;
}
