#include "rules/war/countrylevel.h"

#include <algorithm>

#include "config/country.h"
#include "config/warmap.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"

bool CountryLevel::HasEnoughForce(const record::warcountry& country) const {
    return country.force() >= next.force();
}

CountryLevel LevelOf(const record::warcountry& country) {
    CountryLevel level{War().GetCountryWorkTmpl(country.level()),
                       War().GetCountryWorkTmpl(country.level() + 1)};
    for (const auto& city : AllRecords<record::warcity>({.countryId = country.countryId()}))
        if (const int64_t id = city->cityId(); War().IsWarBigCity(id) && !War().IsTutorialCity(id))
            level.bestCity = std::max(level.bestCity, War().GetWarMapTmpl(id).level());
    return level;
}

int64_t CountryForce(int64_t country) {
    int64_t force = 0;
    for (const auto& city : AllRecords<record::warcity>({.countryId = country}))
        if (const int64_t id = city->cityId(); War().IsWarBigCity(id) && !War().IsTutorialCity(id))
            force += War().GetWarMapTmpl(id).force();
    return force;
}

int64_t LevelReached(const record::warcountry& country) {
    CountryLevel level = LevelOf(country);
    int64_t reached = 0;
    while ((level.next = War().GetCountryWorkTmpl(reached + 1)) && level.HasEnoughForce(country) &&
           level.HasHighEnoughCity())
        ++reached;
    return std::max<int64_t>(1, reached);
}

PtrsTo<record::warcountry> RankedCountries() {
    auto countries = AllRecords<record::warcountry>();
    auto strength = [](const auto& country) { return std::pair(country->force(), country->dataId()); };
    std::sort(countries.begin(), countries.end(),
              [&](const auto& a, const auto& b) { return strength(a) > strength(b); });
    return countries;
}

int RankOf(const PtrsTo<record::warcountry>& countries, int64_t countryId) {
    for (size_t i = 0; i < countries.size(); ++i)
        if (countries[i]->countryId() == countryId) return static_cast<int>(i) + 1;
    return 0;
}

int64_t SeasonDevotion() {
    auto joiner = CampaignMapMgr::Joiner();
    return joiner ? joiner->devote() + joiner->totalDevote() : 0;
}
