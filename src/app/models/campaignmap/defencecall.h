// Asks the player whether his teams that stand in an attacked city defend it.
#pragma once
#include <map>
#include <vector>

#include "packages/mvc/viewbase.h"

class DefenceCall {
  public:
    void Start();
    void Reset();  // another player
    void Forget(const std::vector<int64_t>& teams);  // they were sent

  private:
    struct Attack {
        int64_t city, time;
        bool IsOver() const;
    };
    void Call();
    void Ask();

    std::map<int64_t, Attack> attacked_;  // by team
    bool isFollowing_ = false, isWaiting_ = false;
    std::weak_ptr<ViewBase> question_;
};
