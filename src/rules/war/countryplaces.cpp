#include "rules/war/countryplaces.h"

#include "config/season.h"
#include "record/country.h"
#include "record/season.h"
#include "rules/records/records.h"
#include "rules/war/campaignmapmgr.h"

namespace {

PtrTo<record::camCountryInfo> CountryRecord(int64_t country) {
    return OneRecord<record::camCountryInfo>({.countryId = country});
}

}  // namespace

bool IsCountryDead(int64_t country) {
    const auto record = CountryRecord(country);
    return OneRecord<record::warCountryDead>({.countryId = country}) || (record && record->isDead() != 0);
}

bool IsCountryOpen(int64_t country) {
    constexpr int64_t few = 15, thousand = 1000;  // shares have no meaning if there are only a few lords
    const auto record = CountryRecord(country);
    const auto all = AllRecords<record::camCountryInfo>();
    const config::season season = War().GetWarCampaignTmpl();
    const int64_t share = 250 + (6 - (season ? season.countryAmt() : std::ssize(all))) * 75;
    int64_t total = 0;
    for (const auto& info : all) total += info->amount();
    return record && !IsCountryDead(country) && (total <= few || record->amount() * thousand < total * share);
}

int64_t EmptiestCountry() {
    PtrTo<record::camCountryInfo> emptiest;
    for (const auto& info : AllRecords<record::camCountryInfo>())
        if (IsCountryOpen(info->countryId()) && (!emptiest || info->amount() < emptiest->amount()))
            emptiest = info;
    return emptiest ? emptiest->countryId() : 0;
}
