// What the arena adds to the teams that fight in it: this week's skill on both sides, and those that the player buys for his own.
#pragma once
#include <vector>

#include "rules/records/records.h"

void AddArenaSkills(const script::Table& team, const Record& own, const std::vector<int64_t>& bought);
script::Table ArenaOpponent(const script::Table& team, const Record& own);  // a copy
