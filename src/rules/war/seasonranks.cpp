#include "rules/war/seasonranks.h"

#include <algorithm>

#include "record/country.h"
#include "rules/war/countrylevel.h"

PtrsTo<record::warcountry> SeasonCountries() {
    PtrsTo<record::warcountry> countries = RankedCountries();
    // The time when the country was destroyed. Surviving countries have the latest possible time, so that
    // they come first.
    auto fell = [](const auto& country) {
        auto end = OneRecord<record::warCountryDead>({.countryId = country->countryId()});
        return end ? end->deadTime() : std::numeric_limits<int64_t>::max();
    };
    std::stable_sort(countries.begin(), countries.end(),
                     [&](const auto& a, const auto& b) { return fell(a) > fell(b); });
    return countries;
}
