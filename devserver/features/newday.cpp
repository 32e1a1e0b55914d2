#include "devserver/features/newday.h"

#include "devserver/features/countries.h"
#include "devserver/features/treasure.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

// It rises day by day and reaches the mean level of the season's lords with its end, so that sieges can be won.
void RenewWorldLevel(World& season) {
    int64_t sum = 0;
    const auto lords = LordsOf(season);
    if (lords.empty()) return;
    for (Lord* lord : lords) sum += lord->Must("player").Int("level");
    Row& time = season.Must("wartime");
    const int64_t mean = sum / std::ssize(lords), days = Campaign(season).Int("days"),
                  day = (season.DayOf(season.Now()) - season.DayOf(time.Int("startTime"))) / aDay;
    time.Set("oreLevel", std::max<int64_t>(1, mean * std::min(day, days) / days));
}

// Treasure boxes lie in another of the country's cities every day.
void RenewCountry(World& season, Row& country) {
    country.Set("inspireCount", std::max(country.Int("inspireCount"), LogicGlobalDef.Int("WarServant_InspireAmount")));
    std::vector<Row*> cities = season.All("warcity", {{"countryId", country.Int("countryId")}});
    std::erase_if(cities, [&](const Row* city) { return city->Int("cityId") == country.Int("treasureCityId"); });
    if (!cities.empty()) country.Set("treasureCityId", season.realm().AnyOf(cities)->Int("cityId"));
}

const Daily midnight{0, 0, [](Realm& realm) {
    for (int64_t id : Seasons(realm)) {
        World season = SeasonOf(realm, id);
        ReadsFrom its(season);
        RenewWorldLevel(season);
        for (Row* country : season.All("warcountry")) RenewCountry(season, *country);
    }
}};
const Daily liveness{0, 0, RenewLiveness}, treasure{0, 0, RenewTreasure};  // after the countries

}  // namespace
}  // namespace dev
