// Shows what the dismissal of a hero returns, in place of the hero's portrait.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIHeroSacrifice final : public ViewBase {
  public:
    void Update(const script::Value& hero);  // `hero`: a "hero" record

  private:
    struct Reward : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"};
        Member<engine::Text> lbAmt{*this, "lbAmt"};
    };
    Member<engine::Text> heroName{*this, "heroName"};
    Members<engine::Node> heroQuality{*this, "heroQuality"};
    Members<Reward> skillBook{*this, "skillBook"};
};
