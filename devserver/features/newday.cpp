#include "devserver/features/newday.h"

#include "devserver/features/countries.h"
#include "devserver/features/treasure.h"
#include "record/country.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

// Moves the country's treasure boxes to another city that all its armies can reach, and renews the daily
// number of Inspire orders by its officials.
void RenewCountry(RealmView& season, record::warcountry& country) {
    country.Set(
        {.inspireCount = std::max(country.inspireCount(), LogicGlobalDef.Int("WarServant_InspireAmount"))});
    auto cities = season.All<record::warcity>({.countryId = country.countryId()});
    std::erase_if(cities, [&](const record::warcity* city) {
        const int64_t id = city->cityId();
        return id == country.treasureCityId() ||
               !War().GetMovePath(country.homeCity(), id, country.countryId());
    });
    if (!cities.empty()) country.Set({.treasureCityId = season.realm().RandomOf(cities)->cityId()});
}

const DailyTimer midnight{0, 0, [](RealmView& season) {
    RenewWorldLevel(season);
    for (auto* country : season.All<record::warcountry>()) RenewCountry(season, *country);
}};
// These run after the countries have a new treasure city.
const DailyTimer liveness{0, 0, RenewLiveness}, treasure{0, 0, RenewTreasure};

}  // namespace
}  // namespace dev
