#include "rules/war/seasonranks.h"

#include <algorithm>

#include "rules/war/countrylevel.h"

RecordList SeasonCountries() {
    RecordList countries = RankedCountries();
    // The time when the country was destroyed. Surviving countries have the latest possible time, so that
    // they come first.
    auto fell = [](const RecordPtr& country) {
        RecordPtr end = OneRecord("warCountryDead", {{"countryId", country->Int("countryId")}});
        return end ? end->Int("deadTime") : std::numeric_limits<int64_t>::max();
    };
    std::stable_sort(countries.begin(), countries.end(),
                     [&](const RecordPtr& a, const RecordPtr& b) { return fell(a) > fell(b); });
    return countries;
}
