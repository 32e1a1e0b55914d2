// The fight for the holy cities: what its places bring, and where the player stands.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "rules/managers.h"

class HolyActiviryMgr final : public ManagerBase {
  public:
    static constexpr const char* ScoreChanged = "holyScore";  // event key
    void init() override;

    struct Tier {
        int64_t from = 0, to = 0;
        std::vector<script::Table> rows;  // one for each group; none where a group has fewer tiers
    };
    struct Rewards {
        std::vector<std::string> groups;
        std::vector<Tier> tiers;
        int64_t Last() const { return tiers.back().from; }  // everybody behind stands there too
        operator script::Results() const;
    };
    std::optional<Rewards> GetRewardList();  // none outside a season

    struct Place {
        int64_t rank = 0;  // 0: none
        bool isBehind = false;  // that rank, the last tier's first one
        int64_t score = 0;
        std::string RankText() const;  // "3", "50+", "" without any
        operator script::Results() const;
    };
    Place GetPlayerRank();  // as the server has told it last

    struct Ranked {
        int64_t playerId;
        std::string name;
        int64_t score, rank;
        operator script::Value() const;
    };
    using RankList = std::vector<Ranked>;
    void ReqCurrentRank(std::function<void(const RankList&)> then);
    const RankList& GetRankList() const { return ranking_; }  // the last one that came

    const script::Methods* ScriptMethods() const override;

  private:
    struct Score {
        int64_t score, rank;
        int64_t event;  // its end
    };
    std::optional<Score> own_;
    RankList ranking_;
};

inline HolyActiviryMgr& HolyCities() { return GetManager<HolyActiviryMgr>(); }
