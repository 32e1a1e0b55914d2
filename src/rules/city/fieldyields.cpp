#include "rules/city/fieldyields.h"

#include <cmath>

#include "rules/clock/servertime.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

namespace {

// The rules of the point that a "respoint" record stands for; none when its tables are missing.
script::Table PointOf(const RecordPtr& record) {
    script::Table building = Config("worldmap/building", record->Int("buildId"));
    return building ? Config("worldmap/respoint", building.Int("param")) : script::Table();
}

bool IsHeld(const RecordPtr& record) {
    constexpr int64_t held = 1;
    RecordPtr building = OneRecord("building", {{"tmplId", record->Int("buildId")}});
    return building && building->Int("status") & held;
}

}  // namespace

std::set<int64_t> FieldCurrencies() {
    std::set<int64_t> currencies;
    for (const RecordPtr& record : AllRecords("respoint"))
        if (script::Table point = PointOf(record); point && point.Int("yieldType") > 0)
            currencies.insert(point.Int("yieldType"));
    return currencies;
}

double WaitingInField(int64_t currency) {
    double waiting = 0;
    for (const RecordPtr& record : AllRecords("respoint")) {
        script::Table point = PointOf(record);
        if (!point || point.Int("yieldType") != currency || !IsHeld(record)) continue;
        double period = point.Number("yieldPeriod"),
               passed = static_cast<double>(ServerTime() - record->Int("freshTime"));
        waiting += record->Number("yield") + (period > 0 ? std::floor(passed / period) : 0);
    }
    return waiting;
}
