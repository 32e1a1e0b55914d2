#pragma once
#include "app/views/hero/uiherohead.h"

// A hero among those who may lead the team.
class UITeamCreateNode final : public ViewBase {
  public:
    void Update(const script::Value& hero, const HeroMarks& marks) { viewHeroHead->Update(hero, marks); }

  private:
    void onCreate(CallArgs) override;
    std::shared_ptr<UIHeroHead> viewHeroHead;
};
