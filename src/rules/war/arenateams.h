// Skills that the arena adds to teams: this week's skill for both sides, and the skills that the player buys
// for their own teams.
#pragma once
#include <vector>

#include "record/names/modes.h"
#include "rules/records/records.h"

void AddArenaSkills(const script::Table& team, const record::lsarenaplayer& own,
                    const std::vector<int64_t>& bought);
// Returns a copy.
script::Table BuildArenaOpponent(const script::Table& team, const record::lsarenaplayer& own);
