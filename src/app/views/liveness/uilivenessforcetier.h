// A row of the force bonus: the force that the country needs, and the rewards for its members.
#pragma once
#include "config/names/country.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

struct BonusSlot : Scope {
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
};
void ShowBonus(Members<BonusSlot>& slots, const config::countrybonus& tier);

class UILivenessForceTier final : public ViewBase {
  public:
    void Update(const config::countrybonus& tier, bool current, int64_t countryForce);

  private:
    struct Ground : Scope {
        Member<engine::Text> lbForce{*this, "lbForce"};
        Maybe<engine::Text> lbCurForce{*this, "lbCurForce"};
    };
    Members<Ground> lyBg{*this, "lyBg"};  // the second one is for the tier of the player's country
    Members<BonusSlot> lyRwd{*this, "lyRwd"};
};
