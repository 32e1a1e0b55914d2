// A layout's fixed slots for rewards: they fill in order, the others hide.
#pragma once
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/economy/dropmanager.h"

struct RewardSlot : Scope {
    Member<engine::Node> ndIcon{*this, "ndIcon"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
    Maybe<engine::Text> lbDrop{*this, "lbDrop"};  // its name, where there is room for it
    void Show(const Drop& drop) const;
};
// What a span of ranks earns.
struct RewardTier : Scope {
    Member<engine::Text> lbRange{*this, "lbRange"};
    Members<RewardSlot> drop{*this, "drop"};
};
void ShowRewards(const Members<RewardSlot>& slots, const DropList& drops);
