#include "rules/economy/barrackrefresh.h"

#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/economy/activitymgr.h"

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

MonCardSale IsMonCardSale() {
    MonCardSale sale;
    for (const script::Table& card : Activities().payments.MonthCards()) {
        RecordPtr owned = LatestRecord("paydailyreward", {{"tmplId", card.Int("id")}});
        if (!owned || owned->Int("endTime") < ServerTime()) return {};
        if (!sale.on || owned->Int("endTime") < sale.endTime) sale.endTime = owned->Int("endTime");
        sale.on = true;
    }
    return sale;
}
