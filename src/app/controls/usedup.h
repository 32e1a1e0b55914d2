// What the next request of this frame uses up. The records that tell so may come behind its reply: until then the player waits, a second
// at most, so that he sees what he has left before he uses more. Prices (CostMgr with a hint) say it by themselves. What is free only once
// doesn't, nor heroes, pieces and soldiers that a request takes:
//
//     if (isFree) UsesUp("tavern");
//     AskServer(...);
#pragma once
#include <functional>

void UsesUp(const char* records);
// Whether news of it has come, from now on; null when nothing is used up.
std::function<bool()> HasHeardOfUse();
