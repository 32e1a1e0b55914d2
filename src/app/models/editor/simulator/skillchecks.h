// Compare what skills do with their descriptions. Matching skills are printed, all
// others are returned as a report.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

std::string CheckSoldierSkills();     // all skills of the soldier types that the barracks train
// The skills that "skillcheck.lua" lists in groups: {name = {id, ...}, ...}.
std::string CheckConfiguredSkills();

// The files of a skill and of all effects and triggers that it leads to.
struct ConfigPage {
    std::string title, text;
};
std::vector<ConfigPage> SkillConfigPages(const std::string& skill);
