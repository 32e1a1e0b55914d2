#include "rules/social/loans.h"

#include <cmath>
#include <vector>

#include "config/city.h"
#include "record/city.h"
#include "rules/city/citymgr.h"
#include "rules/clock/synctimer.h"
#include "rules/economy/hourlyyields.h"
#include "rules/tables/logicglobaldef.h"

namespace {

struct Yield {
    double amount, seconds;  // per production cycle
    double Daily() const { return secondsPerDay * amount / seconds; }
};

std::vector<Yield> Yields(int64_t currency) {
    std::vector<Yield> yields;
    for (const auto& building : AllRecords<record::homebuilding>()) {
        const config::building kind = City().GetBuildingTmpl(building->tmplId());
        if (!kind || !CityMgr::IsProducer(kind) || kind.param() != currency) continue;
        const config::producer row = City().GetOreTmpl(kind.tmplId()).Sub(building->level());
        if (row.buildTime() > 0) yields.push_back({row.buildAmt(), static_cast<double>(row.buildTime())});
    }
    return yields;
}

int64_t RoundToLoanStep(double amount) {
    auto whole = static_cast<int64_t>(amount);
    return whole - whole % LoanStep(whole);
}

}  // namespace

int64_t LoanStep(int64_t amount) {
    for (int64_t from = 100000; from >= 100; from /= 10)
        if (amount >= from) return from / 2;
    return 1;
}

LoanRange LoanLimit(int64_t currency) {
    double daily = 0;
    for (const Yield& yield : Yields(currency)) daily += yield.Daily();
    LoanRange range{RoundToLoanStep(daily / 20), RoundToLoanStep(daily / 10)};
    if (const config::embassy embassy = City().GetEmbassyTmpl())
        range.most = RoundToLoanStep(std::min(daily, std::floor(daily * embassy.borrowMax() / 1000)));
    return range;
}

double HourlyLoanRefund(int64_t currency, double amount) {
    const std::vector<Yield> yields = Yields(currency);
    double total = 0, cycle = 0;
    for (const Yield& yield : yields) total += std::floor(yield.Daily());
    if (total <= 0) return 0;
    const double due = amount * (100 + LogicGlobalDef.Number("Country_BorrowDown")) / 100;
    for (const Yield& yield : yields)
        cycle += due * std::floor(yield.Daily()) / total * yield.seconds / secondsPerDay;
    return PerHour(std::ceil(cycle), yields.front().seconds);
}
