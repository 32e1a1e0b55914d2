// What fight power and the comparison of forces count in the same way.
#pragma once
#include <vector>

#include "script/value.h"

struct CountedStack {
    script::Table tmpl;
    int64_t level, star;
};
double SkillRatio(const script::Table& skill, double level);
double TalentRatio(const script::Table& hero);  // templates
// The stacks that a talent counts, up to its limit, each at the ratio; 0 for talents that count none.
double MatchRatio(const script::Table& talent, double level, const std::vector<CountedStack>& stacks,
                  double ratio);
