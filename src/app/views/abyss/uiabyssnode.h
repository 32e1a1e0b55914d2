// A tier in the abyss's list: the player's progress, and the reward for clearing all layers.
#pragma once
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"
#include "rules/war/abyssmgr.h"

class UIAbyssNode final : public ViewBase {
  public:
    void onUpdate(int64_t tier);

  private:
    void ShowReward(const AbyssMgr::Tier& tier, bool isPast);
    void TakeReward();

    Member<engine::Node> lyMain{*this, "lyMain"}, lyLock{*this, "lyLock"}, lyReward{*this, "lyReward"},
        ndIcon{*this, "ndIcon"}, passed{*this, "passed"}, ndRewardIcon{*this, "ndRewardIcon"};
    Member<engine::Text> lbName{*this, "lbName"}, lbLock{*this, "lbLock"}, lbLayer{*this, "lbLayer"},
        lbRewardNum{*this, "lbRewardNum"};
    Members<engine::Node> lbReward{*this, "lbReward"};  // texts: reward taken, reward reduced
    Member<engine::Button> btEnter{*this, "btEnter"}, btReward{*this, "btReward"}, btHint{*this, "btHint"};

    int64_t id = 0;
    DropList reward;
};
