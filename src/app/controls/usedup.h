// Tells which records the next request of this frame uses up. They may change only after its reply: the
// player waits for that, a second at most, to see what is left before using more. Prices (CostMgr with a
// hint) do this themselves. UsesUp is needed for things that are free only once, and for heroes, pieces and
// soldiers that a request takes:
//
//     if (isFree) UsesUp("tavern");
//     AskServer(...);
#pragma once
#include <functional>

void UsesUp(const char* records);
// Returns a function that is true once these records have changed; null if nothing is used up.
std::function<bool()> HasHeardOfUse();
