// Skills that the arena adds to teams: this week's skill for both sides, and the skills that the player buys
// for their own teams.
#pragma once
#include <vector>

#include "rules/records/records.h"

void AddArenaSkills(const script::Table& team, const Record& own, const std::vector<int64_t>& bought);
script::Table BuildArenaOpponent(const script::Table& team, const Record& own);  // returns a copy
