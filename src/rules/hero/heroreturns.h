// Refunds for dismissing a hero.
#pragma once
#include "rules/economy/droptypes.h"

// The refunded part of an amount that was paid for skills, rounded down.
int64_t RefundOf(int64_t paid);

struct HeroRefund {
    DropList currencies, items;
};
struct LearnedSkill {
    int64_t tmplId, level;
};
// `hero` is any object with the fields of a "hero" record.
HeroRefund DismissalRefund(const script::Value& hero, const std::vector<LearnedSkill>& learned);
