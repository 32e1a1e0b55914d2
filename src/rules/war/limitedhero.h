// The ranking event around some heroes. The server counts scores; the event's tables say what they bring.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

class LimitedHero {
  public:
    static std::optional<LimitedHero> Current();  // the one that the server has given the player
    static RecordPtr Own();  // the player's score; null until he has one
    static int64_t OwnScore();
    static bool HasNewReward();  // in the first days of a war season
    static std::string TimeText(int64_t time);

    bool IsOpen() const;   // scores count
    bool IsShown() const;  // somewhat longer

    struct Reward {
        int64_t id, needed;
        Drop drop;
        bool reached, taken;
    };
    std::vector<Reward> Rewards() const;

    struct Tier {  // of scores at the event's end
        int64_t from;
        std::optional<int64_t> to;
        Drop drop;
        bool Holds(int64_t score) const { return from <= score && (!to || score <= *to); }
    };
    std::vector<Tier> Tiers() const;  // highest first

    struct Ranked {
        int64_t playerId, rank, score, ratio;  // the ratio raises what the tier gives
        std::string name;
    };
    std::vector<Ranked> Ranking() const;
    std::map<int64_t, int64_t> RankBonuses() const;  // by rank

    int64_t id = 0, group = 0, from = 0, to = 0, shownTo = 0;
};
