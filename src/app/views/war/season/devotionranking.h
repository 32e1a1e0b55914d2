// A ranking of players by devotion, which the page caches for a while. The player is always included.
#pragma once
#include "app/controls/tableviewutil.h"
#include "rules/economy/droptypes.h"

class DevotionRanking {
  public:
    enum Kind : int { Season = 1, Day = 2 };
    explicit DevotionRanking(Kind kind) : kind_(kind) {}

    // Asks the server if there is no ranking or it is outdated. `then` runs after a new one has arrived.
    void Refresh(engine::Node& page, std::function<void()> then);
    void OpenFullRanking() const;  // the whole list, scrolled to the player's place

    const ListRows& Rows() const { return rows_; }  // {playerId, name, level, devote, rank, heroAry}
    int64_t OwnRank() const { return ownRank_; }    // 0: not on the list

  private:
    Kind kind_;
    ListRows rows_;
    int64_t ownRank_ = 0, freshUntil_ = 0;
    bool asked_ = false;
};

DropList DevotionRewards(DevotionRanking::Kind kind, int64_t rank);  // for the season's present stage
