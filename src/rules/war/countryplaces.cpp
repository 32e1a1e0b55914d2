#include "rules/war/countryplaces.h"

#include "rules/records/records.h"
#include "rules/war/campaignmapmgr.h"

namespace {

RecordPtr Lords(int64_t country) { return OneRecord("camCountryInfo", {{"countryId", country}}); }

}  // namespace

bool IsCountryDead(int64_t country) {
    const RecordPtr lords = Lords(country);
    return OneRecord("warCountryDead", {{"countryId", country}}) || (lords && lords->Int("isDead") != 0);
}

bool HasPlace(int64_t country) {
    constexpr int64_t few = 15, thousand = 1000;  // shares have no meaning if there are only a few lords
    const RecordPtr lords = Lords(country);
    const RecordList all = AllRecords("camCountryInfo");
    const script::Table season = War().GetWarCampaignTmpl();
    const int64_t share = 250 + (6 - (season ? season.Int("countryAmt") : std::ssize(all))) * 75;
    int64_t total = 0;
    for (const RecordPtr& info : all) total += info->Int("amount");
    return lords && !IsCountryDead(country) &&
           (total <= few || lords->Int("amount") * thousand < total * share);
}

int64_t EmptiestCountry() {
    RecordPtr emptiest;
    for (const RecordPtr& info : AllRecords("camCountryInfo"))
        if (HasPlace(info->Int("countryId")) && (!emptiest || info->Int("amount") < emptiest->Int("amount")))
            emptiest = info;
    return emptiest ? emptiest->Int("countryId") : 0;
}
