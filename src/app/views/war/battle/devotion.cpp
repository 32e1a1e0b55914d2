#include "app/views/war/battle/devotion.h"

#include <algorithm>

#include "app/views/base/features.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

RecordList DevotionRanks(int64_t battleId) {
    const RecordPtr joiner = War().Joiner();
    if (!joiner) return {};
    RecordList ranks =
        AllRecords("battledevoterank", {{"battleId", battleId}, {"countryId", joiner->Int("countryId")}});
    std::ranges::stable_sort(ranks, {}, [](const RecordPtr& record) { return record->Int("rank"); });
    return ranks;
}

BattleDevotion BattleDevotion::Of(int64_t battleId) {
    BattleDevotion own;
    if (const RecordPtr record =
            OneRecord("battledevote", {{"battleId", battleId}, {"warPlayerId", PlayerId()}})) {
        own.joined = true;
        own.devote = record->Int("devote");
    }
    for (const RecordPtr& place : DevotionRanks(battleId))
        if (place->Int("warPlayerId") == PlayerId()) own.rank = place->Int("rank");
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
        const script::Table city = War().GetWarMapTmpl(cityId);
        OpenFeature("war.uiwarbattlerank", battleId, city ? city.Int("level") : 1);
    }
}
