// Players ranked by their devotion, as a page keeps them for a while. The player himself is always among
// them.
#pragma once
#include "app/controls/tableviewutil.h"
#include "rules/economy/droptypes.h"

class DevotionRanking {
  public:
    enum Kind : int { Season = 1, Day = 2 };
    explicit DevotionRanking(Kind kind) : kind_(kind) {}

    // Asks the server when there is no ranking or it is old; `then` runs after a new one has come.
    void Refresh(engine::Node& page, std::function<void()> then);
    void OpenAll() const;  // the whole list, at the player's place

    const ListRows& Rows() const { return rows_; }  // {playerId, name, level, devote, rank, heroAry}
    int64_t OwnRank() const { return ownRank_; }    // 0: not on the list

  private:
    Kind kind_;
    ListRows rows_;
    int64_t ownRank_ = 0, freshUntil_ = 0;
    bool asked_ = false;
};

DropList DevotionRewards(DevotionRanking::Kind kind, int64_t rank);  // of the season's present stage
