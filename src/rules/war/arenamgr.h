// The arena: runs of up to five fights against copies of other players' teams. The server keeps the run and
// the score; this reads the arena's tables.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ArenaMgr final : public ManagerBase {
  public:
    // Tables. Lookups give no table when there is no such row.
    script::Table getArenaTmpl(int64_t bracket) { return Config("arena/arena", bracket); }
    script::Table getFightBuffTmpl() { return Config("arena/arenafightbuffs"); }
    script::Table getRestartCost(const Record& own);  // of the next attempt
    script::Table RestartCost(int64_t attempt);       // counted from 1
    script::Table getRewardTmpl(int64_t bracket, int64_t group, int64_t fight);
    struct Groups {
        script::Table reached, next;  // no next one above the highest
        operator script::Results() const { return {reached, next}; }
    };
    Groups getScoreGroupTmpl(double score);
    script::Table GetOwnerScoreGroupTmpl(double score) { return getScoreGroupTmpl(score).reached; }
    script::Table GetArenaScoreGroupTmpl() { return Config("arena/arenascoregroup"); }
    script::Table GetArenaScoreGroupRewardTmpl(int64_t bracket) {
        return Config("arena/arenascoregroupreward", bracket);
    }
    script::Table getGroupRewardTmpl(int64_t bracket, int64_t group);
    script::Table getArenaRankRewwardTmpl(int64_t bracket) {
        return Config("arena/arenarankreward", bracket);
    }

    int64_t NextPayday();  // the coming Monday, when ranks and groups are paid

    // What a run brings when its fights up to `won` are won.
    struct Gain {
        double score = 0, coin = 0, wood = 0;
    };
    Gain GainOf(const Record& run, int64_t fight);
    Gain GainOfRun(const Record& run, int64_t won);
    double PenaltyOf(const Record& run, int64_t fight);  // 0 or below

    // The copy of another player's teams that waits; no table while there is none.
    script::Table Opponent();

    bool ArenaIsHaveDot();
    int64_t IsSystemShow();  // 1: the arena is offered

    const script::Methods* ScriptMethods() const override;
};

// The "arenaplayerrank" record of a rank is this much more.
inline constexpr int64_t scoreRanking = int64_t{1} << 31;

inline ArenaMgr& Arena() { return GetManager<ArenaMgr>(); }
RecordPtr Snapshot(const Record& record);  // as it is now: later changes don't reach it
int64_t GroupOfRun(const Record& run);     // whose fights the run is scored by
