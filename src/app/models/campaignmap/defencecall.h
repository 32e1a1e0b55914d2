// Asks the player whether their teams in an attacked city should defend it.
#pragma once
#include <map>
#include <vector>

#include "packages/mvc/viewbase.h"
#include "rules/records/perplayer.h"

class DefenceCall {
  public:
    void Start();
    void ForgetAttacksOn(const std::vector<int64_t>& teams);  // called when these teams were sent to a city

  private:
    struct Attack {
        int64_t city, time;
        bool IsOver() const;
    };
    void AskWhenScreenIsFree();
    void AskToDefend();

    PerPlayer<std::map<int64_t, Attack>> attacked_;  // attacks by the id of the attacked team
    bool isFollowing_ = false;
    PerPlayer<bool> isWaiting_;
    std::weak_ptr<ViewBase> question_;
};
