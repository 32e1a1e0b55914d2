// The ranking event for certain heroes. The server counts the scores; the event's tables contain the rewards.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "record/names/activity.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

class LimitedHero {
  public:
    // The event that the server has assigned to the player.
    static std::optional<LimitedHero> Current();
    // The player's score record; null if they have no score.
    static PtrTo<record::dslimitedheroplayer> OwnRecord();
    static int64_t OwnScore();
    static bool HasNewReward();  // always false after the first days of a war season
    static std::string TimeText(int64_t time);

    bool IsOpen() const;  // true while scores count
    bool IsShown() const;  // true while scores count and for some time afterwards

    struct Reward {
        int64_t id, needed;
        Drop drop;
        bool reached, taken;
    };
    std::vector<Reward> Rewards() const;

    struct Tier {  // reward for a range of scores at the end of the event
        int64_t from;
        std::optional<int64_t> to;
        Drop drop;
        bool Contains(int64_t score) const { return from <= score && (!to || score <= *to); }
    };
    std::vector<Tier> Tiers() const;  // highest first

    struct RankingEntry {
        // `ratio` is the percentage of the tier's reward that this rank gets.
        int64_t playerId, rank, score, ratio;
        std::string name;
    };
    std::vector<RankingEntry> Ranking() const;
    std::map<int64_t, int64_t> RankBonuses() const;  // percentages by rank

    int64_t id = 0, group = 0, from = 0, to = 0, shownTo = 0;
};
