// What dismissing a hero gives back.
#pragma once
#include "rules/economy/droptypes.h"

// Of what was paid for skills, in whole numbers.
int64_t RefundOf(int64_t paid);

struct HeroReturns {
    DropList currencies, items;
};
struct LearnedSkill {
    int64_t tmplId, level;
};
// Any object with the fields of a "hero" record.
HeroReturns ReturnsOf(const script::Value& hero, const std::vector<LearnedSkill>& learned);
