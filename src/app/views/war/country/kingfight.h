// The contest for the king's post.
#pragma once
#include <string>
#include <vector>

#include "packages/mvc/viewbase.h"

std::vector<int64_t> FightingTeams();  // the player's, also busy ones

// Against the king's army, which the player first picks his teams for; without a king at once.
void ContestKing(ViewBase& page);
// What the player is told once he is back in the panel; given out once.
std::string TakeContestMessage();
