#include "app/views/war/battle/devotion.h"

#include <algorithm>

#include "app/views/base/features.h"
#include "config/warmap.h"
#include "record/battles.h"
#include "record/season.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

PtrsTo<record::battledevoterank> DevotionRanks(int64_t battleId) {
    const auto joiner = War().Joiner();
    if (!joiner) return {};
    PtrsTo<record::battledevoterank> ranks =
        AllRecords<record::battledevoterank>({.battleId = battleId, .countryId = joiner->countryId()});
    std::ranges::stable_sort(ranks, {}, [](const auto& record) { return record->rank(); });
    return ranks;
}

BattleDevotion BattleDevotion::Of(int64_t battleId) {
    BattleDevotion own;
    if (const auto record =
            OneRecord<record::battledevote>({.battleId = battleId, .warPlayerId = PlayerId()})) {
        own.joined = true;
        own.devote = record->devote();
    }
    for (const auto& place : DevotionRanks(battleId))
        if (place->warPlayerId() == PlayerId()) own.rank = place->rank();
    return own;
}

std::string BattleDevotion::RankText() const {
    if (rank > 0) return std::to_string(rank);
    return devote > 0 ? "30+" : GetDesc("未上榜");
}

void OpenBattleRanking(int64_t battleId, int64_t cityId, int64_t defender) {
    if (IsCapitalBattle(cityId, defender)) {
        OpenFeature("war.warrank.uirankingdie", battleId);
    } else {
        const config::warcity city = War().GetWarMapTmpl(cityId);
        OpenFeature("war.uiwarbattlerank", battleId, city ? city.level() : 1);
    }
}
