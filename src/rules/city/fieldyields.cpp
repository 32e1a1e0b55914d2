#include "rules/city/fieldyields.h"

#include "config/lands.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/tables/config.h"

FieldYield::FieldYield(const record::respoint& respoint) {
    constexpr int64_t held = 1;
    const auto building = Config<config::landplace>(respoint.buildId());
    const config::field point = building ? Config<config::field>(building.param()) : nullptr;
    if (!point) return;
    currency = point.yieldType();
    period = static_cast<int64_t>(point.yieldPeriod());
    each_ = point.yield();
    before_ = respoint.yield();
    since_ = respoint.freshTime();
    const auto place = OneRecord<record::building>({.tmplId = respoint.buildId()});
    isHeld = place && place->status() & held;
}

double FieldYield::UncollectedAmount() const {
    return before_ + static_cast<double>(PeriodsSince(since_, period)) * each_;
}

std::set<int64_t> FieldCurrencies() {
    std::set<int64_t> currencies;
    for (const auto& record : AllRecords<record::respoint>())
        if (const FieldYield yield(*record); yield.currency > 0) currencies.insert(yield.currency);
    return currencies;
}

double UncollectedInFields(int64_t currency) {
    double waiting = 0;
    for (const auto& record : AllRecords<record::respoint>())
        if (const FieldYield yield(*record); yield.isHeld && yield.currency == currency)
            waiting += yield.UncollectedAmount();
    return waiting;
}
