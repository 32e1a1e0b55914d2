// The fight for the holy cities: the rewards by rank, and the player's rank.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/kept.h"
#include "config/season.h"
#include "rules/managers.h"
#include "rules/records/perplayer.h"

class HolyActiviryMgr final : public ManagerBase {
  public:
    static constexpr const char* ScoreChanged = "holyScore";  // event key
    void init() override;

    struct Tier {
        int64_t from = 0, to = 0;
        std::vector<config::holyreward> rows;  // one for each group; empty where a group has fewer tiers
    };
    struct Rewards {
        std::vector<std::string> groups;
        std::vector<Tier> tiers;
        int64_t LastTierRank() const { return tiers.back().from; }  // players behind this rank see e.g. "50+"
        operator script::Results() const;
    };
    std::optional<Rewards> GetRewardList();  // nothing outside a season

    struct Place {
        int64_t rank = 0;  // 0: none
        bool isBehind = false;  // the player is behind `rank`, which is then LastTierRank
        int64_t score = 0;
        std::string RankText() const;  // "3", "50+", or "" without a rank
        operator script::Results() const;
    };
    Place GetPlayerRank();  // the rank that the server has sent last

    struct RankedPlayer {
        int64_t playerId;
        std::string name;
        int64_t score, rank;
        operator script::Value() const;
    };
    using RankList = std::vector<RankedPlayer>;
    // Asks the server in the background, because changes of records request the ranking, too.
    void ReqCurrentRank(Kept<void(const RankList&)> then);
    const RankList& GetRankList() const { return *ranking_; }  // the last list received

    const script::Methods* ScriptMethods() const override;

  private:
    struct Score {
        int64_t score, rank;
        int64_t event;  // the event's end time, which identifies it
    };
    PerPlayer<std::optional<Score>> own_;
    PerPlayer<RankList> ranking_;
};

inline HolyActiviryMgr& HolyCities() { return GetManager<HolyActiviryMgr>(); }
