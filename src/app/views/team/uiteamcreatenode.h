#pragma once
#include "app/views/hero/uiherohead.h"

// A hero in the list of those who can lead the team.
class UITeamCreateNode final : public ViewBase {
  public:
    void Update(const script::Value& hero, const HeroMarks& marks) { viewHeroHead->Update(hero, marks); }

  private:
    void onCreate(CallArgs) override;
    std::shared_ptr<UIHeroHead> viewHeroHead;
};
