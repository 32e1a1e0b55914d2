// The arena: runs of up to five fights against copies of other players' teams. The server keeps the run and
// the score; this reads the arena's tables.
#pragma once
#include "config/arena.h"
#include "record/names/modes.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ArenaMgr final : public ManagerBase {
  public:
    // Tables. Lookups return null if there is no such row.
    config::arena getArenaTmpl(int64_t bracket) { return Config<config::arena>(bracket); }
    ConfigTable<config::arenabuff> getFightBuffTmpl() { return Config<config::arenabuff>(); }
    config::arenaretry getRestartCost(const record::lsarenaplayer& own);  // for the next attempt
    config::arenaretry RestartCost(int64_t attempt);  // `attempt` starts at 1
    config::arenafight getRewardTmpl(int64_t bracket, int64_t group, int64_t fight);
    struct Groups {
        config::medal reached, next;  // `next` is null for the highest group
        operator script::Results() const { return {reached, next}; }
    };
    Groups getScoreGroupTmpl(double score);
    config::medal GetOwnerScoreGroupTmpl(double score) { return getScoreGroupTmpl(score).reached; }
    ConfigTable<config::medal> GetArenaScoreGroupTmpl() { return Config<config::medal>(); }
    ConfigTable<config::medalreward> GetArenaScoreGroupRewardTmpl(int64_t bracket) {
        return ConfigList<config::medalreward>(bracket);
    }
    config::medalreward getGroupRewardTmpl(int64_t bracket, int64_t group);
    ConfigTable<config::arenaplace> getArenaRankRewwardTmpl(int64_t bracket) {
        return ConfigList<config::arenaplace>(bracket);
    }

    int64_t NextPayday();  // next Monday, when the rewards for ranks and groups are sent

    struct Gain {
        double score = 0, coin = 0, wood = 0;
    };
    Gain GainOfFight(const record::lsarenaplayer& run, int64_t fight);
    // Rewards of a run if all fights up to `won` are won.
    Gain GainOfRun(const record::lsarenaplayer& run, int64_t won);
    double DefeatPenalty(const record::lsarenaplayer& run, int64_t fight);  // 0 or negative

    // The copy of another player's teams that is the next opponent; null if there is none.
    script::Table Opponent();

    bool ArenaIsHaveDot();
    int64_t IsSystemShow();  // 1 if the arena is available

    const script::Methods* ScriptMethods() const override;
};

// The "arenaplayerrank" record of a rank has the dataId `scoreRanking` + rank.
inline constexpr int64_t scoreRanking = int64_t{1} << 31;

inline ArenaMgr& Arena() { return GetManager<ArenaMgr>(); }
// A copy that later changes of the record don't affect.
PtrTo<record::lsarenaplayer> Snapshot(const record::lsarenaplayer& record);
int64_t ScoreGroupOfRun(const record::lsarenaplayer& run);  // score group that the run's rewards depend on
