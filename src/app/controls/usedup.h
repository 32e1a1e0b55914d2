// Some records that a request uses up change only after its reply has arrived. If the request announces them with
// ExpectRecordChange, the player can't send another one until they have changed (for a second at most), and so sees
// what is left. Prices (CostMgr with a hint) announce theirs automatically. Call ExpectRecordChange in the same
// frame before the request, for things that are free only once, and for heroes, pieces and soldiers that it takes:
//
//     if (isFree) ExpectRecordChange("tavern");
//     AskServer(...);
#pragma once
#include <functional>

void ExpectRecordChange(const char* records);
// Returns a function that is true once the records that were announced in this frame have changed. Null if
// none were.
std::function<bool()> ExpectedChangeCheck();
