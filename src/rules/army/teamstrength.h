// Calculations that fight power and force scores have in common.
#pragma once
#include <vector>

#include "config/names/heroes.h"
#include "config/names/skills.h"
#include "script/value.h"

struct CountedStack {
    script::Table tmpl;
    int64_t level, star;
};
double SkillPowerBonus(const config::skill& skill, double level);
double TalentBonusPerStack(const config::hero& hero);  // `hero` is a template
// Number of stacks that the talent applies to, up to its limit, multiplied by `ratio`. 0 if the talent
// doesn't depend on stacks.
double TalentPowerBonus(const config::skill& talent, double level, const std::vector<CountedStack>& stacks,
                        double ratio);
