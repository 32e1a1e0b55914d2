// Compares what skills do with what their descriptions say. What agrees is printed, what differs reported.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

std::string CheckSoldierSkills();     // all that the barracks train
std::string CheckConfiguredSkills();  // those that "skillcheck.lua" lists in groups: {name = {id, ...}, ...}

// The files of a skill and of all that it brings about.
struct ConfigPage {
    std::string title, text;
};
std::vector<ConfigPage> SkillConfigPages(const std::string& skill);
