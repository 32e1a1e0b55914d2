#include "rules/social/rankmgr.h"

#include "record/social.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/sortby.h"

namespace {
const ManagerClass<RankManager> rankManager{"ranking.rankmgr"};
const ManagerPart<RankManager> askedOfRankings{
    nullptr,
    {{"clearCache", script::Method<&RankManager::clearCache>},
     {"GetRankLevelList", script::Method<[](int kind) -> script::Results {
          const RankManager::Ranking ranking = Rankings().GetRankLevelList(kind);
          return {script::ToScript(ranking.rows).first, ranking.own};
      },
                                         1>}}};
}  // namespace

RankManager::Ranking RankManager::GetRankLevelList(int kind) {
    Ranking ranking{AsKind<record::rankLevel>(AllRecords(kind == 1 ? Level : FightPower)), nullptr};
    for (const auto& row : ranking.rows)
        if (row->rankPlayerId() == PlayerId()) ranking.own = row;
    SortBy(ranking.rows, &record::rankLevel::rank);
    return ranking;
}

// Clears only the ranking by level. The server itself updates the rows of the ranking by fight power.
void RankManager::clearCache(const std::string& ranking) {
    if (ranking != Level) return;
    auto& data = GetManager<PlayerDataMgr>();
    data.PauseAutoNotify();
    data.DeletePlayerDataAll(Level);
    data.ResumeAutoNotify();
}
