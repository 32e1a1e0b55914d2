// The fight for the holy cities: what its places bring, and where the player stands.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "rules/economy/droptypes.h"
#include "rules/managers.h"

class HolyActiviryMgr final : public ManagerBase {
  public:
    static constexpr const char* ScoreChanged = "holyScore";  // event key
    void init() override;

    struct Tier {
        int64_t from = 0, to = 0;
        std::vector<DropList> rewards;  // one for each group
    };
    struct Rewards {
        std::vector<std::string> groups;
        std::vector<Tier> tiers;
        int64_t Last() const { return tiers.back().from; }  // everybody behind stands there too
    };
    std::optional<Rewards> GetRewardList();  // none outside a season

    struct Place {
        std::string rank;  // "3", behind the last tier's first place "50+", "" without any
        int64_t score = 0;
    };
    Place GetPlayerRank();  // as the server has told it last

    struct Ranked {
        int64_t playerId;
        std::string name;
        int64_t score, rank;
    };
    using RankList = std::vector<Ranked>;
    void ReqCurrentRank(std::function<void(const RankList&)> then);
    const RankList& GetRankList() const { return ranking_; }  // the last one that came

  private:
    struct Score {
        int64_t score, rank;
    };
    std::optional<Score> own_;
    RankList ranking_;
};

inline HolyActiviryMgr& HolyCities() { return GetManager<HolyActiviryMgr>(); }
