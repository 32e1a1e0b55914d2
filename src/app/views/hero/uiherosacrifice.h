// What a hero gives back when it is dismissed, in the place of its portrait.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIHeroSacrifice final : public ViewBase {
  public:
    void Update(const script::Value& hero);  // a "hero" record

  private:
    struct Reward : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"};
        Member<engine::Text> lbAmt{*this, "lbAmt"};
    };
    Member<engine::Text> heroName{*this, "heroName"};
    Members<engine::Node> heroQuality{*this, "heroQuality"};
    Members<Reward> skillBook{*this, "skillBook"};
};
