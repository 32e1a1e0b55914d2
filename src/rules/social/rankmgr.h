// The server's rankings of players. They are read from the records that the server sends in reply to a
// request.
#pragma once
#include <string>

#include "record/social.h"
#include "rules/records/records.h"

class RankManager final : public ManagerBase {
  public:
    static constexpr const char *Level = "rankLevel", *FightPower = "rankFightPowerHistroy";

    struct Ranking {
        PtrsTo<record::rankLevel> rows;  // best first
        PtrTo<record::rankLevel> own;    // null if the player isn't in the ranking
    };
    Ranking GetRankLevelList(int kind = 1);       // `kind` 1: by level, otherwise by highest fight power
    void clearCache(const std::string& ranking);  // call before requesting the level ranking again
};

inline RankManager& Rankings() { return GetManager<RankManager>(); }
