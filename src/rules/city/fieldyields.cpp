#include "rules/city/fieldyields.h"

#include "rules/clock/servertime.h"
#include "rules/tables/config.h"

FieldYield::FieldYield(const Record& respoint) {
    constexpr int64_t held = 1;
    const script::Table building = Config("worldmap/building", respoint.Int("buildId")),
                        point = building ? Config("worldmap/respoint", building.Int("param")) : nullptr;
    if (!point) return;
    currency = point.Int("yieldType");
    period = point.Int("yieldPeriod");
    each_ = point.Number("yield");
    before_ = respoint.Number("yield");
    since_ = respoint.Int("freshTime");
    const RecordPtr place = OneRecord("building", {{"tmplId", respoint.Int("buildId")}});
    isHeld = place && place->Int("status") & held;
}

double FieldYield::UncollectedAmount() const {
    return before_ + static_cast<double>(PeriodsSince(since_, period)) * each_;
}

std::set<int64_t> FieldCurrencies() {
    std::set<int64_t> currencies;
    for (const RecordPtr& record : AllRecords("respoint"))
        if (const FieldYield yield(*record); yield.currency > 0) currencies.insert(yield.currency);
    return currencies;
}

double UncollectedInFields(int64_t currency) {
    double waiting = 0;
    for (const RecordPtr& record : AllRecords("respoint"))
        if (const FieldYield yield(*record); yield.isHeld && yield.currency == currency)
            waiting += yield.UncollectedAmount();
    return waiting;
}
