// Rewards of a score group, at the end of the season and for entering the group.
#pragma once
#include "app/views/arena/scoregroup.h"
#include "app/views/war/country/rewardslots.h"
#include "config/names/arena.h"
#include "packages/mvc/viewbase.h"

bool IsOwnScoreGroup(int64_t group);  // whether it is the player's current group

class UIArenaRewardNode final : public ViewBase {
  public:
    void onUpdate(const config::medalreward& row);

  private:
    Member<engine::Node> selRankbg{*this, "selRankbg"}, rankHead{*this, "rankHead"};
    Maybe<engine::Text> ndMedalName{*this, "ndMedalName"};
    Members<RewardSlot> enterRwd{*this, "enterRwd"}, winRwd{*this, "winRwd"};
};
