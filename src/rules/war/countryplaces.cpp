#include "rules/war/countryplaces.h"

#include "record/country.h"
#include "rules/records/records.h"
#include "rules/war/campaignmapmgr.h"

namespace {

RecordPtr CountryRecord(int64_t country) { return OneRecord("camCountryInfo", {{"countryId", country}}); }

}  // namespace

bool IsCountryDead(int64_t country) {
    const RecordPtr record = CountryRecord(country);
    return OneRecord<record::warCountryDead>({.countryId = country}) ||
           (record && record->Int("isDead") != 0);
}

bool IsCountryOpen(int64_t country) {
    constexpr int64_t few = 15, thousand = 1000;  // shares have no meaning if there are only a few lords
    const RecordPtr record = CountryRecord(country);
    const RecordList all = AllRecords("camCountryInfo");
    const script::Table season = War().GetWarCampaignTmpl();
    const int64_t share = 250 + (6 - (season ? season.Int("countryAmt") : std::ssize(all))) * 75;
    int64_t total = 0;
    for (const RecordPtr& info : all) total += info->Int("amount");
    return record && !IsCountryDead(country) &&
           (total <= few || record->Int("amount") * thousand < total * share);
}

int64_t EmptiestCountry() {
    RecordPtr emptiest;
    for (const RecordPtr& info : AllRecords("camCountryInfo"))
        if (IsCountryOpen(info->Int("countryId")) &&
            (!emptiest || info->Int("amount") < emptiest->Int("amount")))
            emptiest = info;
    return emptiest ? emptiest->Int("countryId") : 0;
}
