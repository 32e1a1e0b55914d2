#include "rules/war/devotiontiers.h"

#include "config/warmap.h"
#include "record/country.h"
#include "rules/records/records.h"
#include "rules/war/campaignmapmgr.h"

bool IsCapitalBattle(int64_t cityId, int64_t defender) {
    const auto country = defender ? OneRecord<record::warcountry>({.countryId = defender}) : nullptr;
    return country && country->homeCity() == cityId;
}

script::Table BattleRewardTiers(int64_t cityId) {
    const config::warcity city = War().GetWarMapTmpl(cityId);
    if (!city) return {};
    return War().GetWarBattleRankTmpls(city.level());
}

script::Table SeasonRewardTiers() { return War().GetWarDevoteRankTmpls(1); }

DropList TierDrops(const script::Table& tiers, int64_t rank) {
    const std::vector<script::Table> rows = tiers.Rows();
    if (rows.empty()) return {};
    const script::Table tier = rank > 0 && tiers.Has(rank) ? tiers.Sub(rank) : rows.back();
    return ReadDrops(tier.Sub("dropList"));
}
