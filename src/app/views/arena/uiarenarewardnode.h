// What a score group is paid, at the season's end and for entering it.
#pragma once
#include "app/views/arena/scoregroup.h"
#include "app/views/war/country/rewardslots.h"
#include "packages/mvc/viewbase.h"

bool IsOwnGroup(int64_t group);  // the player's present one

class UIArenaRewardNode final : public ViewBase {
  public:
    void onUpdate(const script::Table& row);

  private:
    Member<engine::Node> selRankbg{*this, "selRankbg"}, rankHead{*this, "rankHead"};
    Maybe<engine::Text> ndMedalName{*this, "ndMedalName"};
    Members<RewardSlot> enterRwd{*this, "enterRwd"}, winRwd{*this, "winRwd"};
};
