// The contest for the king's post.
#pragma once
#include <string>
#include <vector>

#include "packages/mvc/viewbase.h"

std::vector<int64_t> FightingTeams();  // the player's teams with soldiers, including busy ones

// Lets the player pick teams, then challenges the king's army. Without a king, the request is sent at once.
void ContestKing(ViewBase& page);
// Returns the message to show when the player comes back to the country's panel after the contest, and clears
// it.
std::string TakeContestMessage();
