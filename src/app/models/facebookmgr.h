// Rewards for liking, sharing and inviting: a like once, the others once a day.
#pragma once
#include "rules/managers.h"

class FacebookManager final : public ManagerBase {
  public:
    enum TYPE : int { LIKE = 1, SHARE, INVITE };
    void GetReward(int type);

    const script::Methods* ScriptMethods() const override;
};
