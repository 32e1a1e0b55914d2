// The server's player rankings, read from the records that answer a request for one.
#pragma once
#include <string>

#include "rules/records/records.h"

class RankManager final : public ManagerBase {
  public:
    static constexpr const char *Level = "rankLevel", *FightPower = "rankFightPowerHistroy";

    struct Ranking {
        RecordList rows;  // the best first
        RecordPtr own;    // null when the player isn't among them
    };
    Ranking GetRankLevelList(int kind = 1);       // 1: by level, else by the highest fight power
    void clearCache(const std::string& ranking);  // before the level ranking is asked for again
};

inline RankManager& Rankings() { return GetManager<RankManager>(); }
