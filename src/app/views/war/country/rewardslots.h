// Fixed places of a layout for rewards. They are filled in order; the others are hidden.
#pragma once
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/economy/dropmanager.h"

struct RewardSlot : Scope {
    Member<engine::Node> ndIcon{*this, "ndIcon"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
    Maybe<engine::Text> lbDrop{*this, "lbDrop"};  // name of the reward, if the layout has room for it
    void Show(const Drop& drop) const;
};
// The rewards for a range of ranks.
struct RewardTier : Scope {
    Member<engine::Text> lbRange{*this, "lbRange"};
    Members<RewardSlot> drop{*this, "drop"};
};
void ShowRewards(const Members<RewardSlot>& slots, const DropList& drops);
