// A request may use up records that change only after its reply has arrived. ExpectRecordChange announces
// such records. The player then can't send another request until they have changed (for a second at most),
// and so sees what is left. AskForPayment (app/models/askforpayment.h) announces the records of a price with
// ExpectPayment. In other cases, call ExpectRecordChange in the same frame before the request. This is for
// things that are free only once, and for heroes, pieces and soldiers that the request takes:
//
//     if (isFree) ExpectRecordChange("tavern");
//     AskServer(...);
#pragma once
#include "base/kept.h"
#include "rules/economy/cost.h"

void ExpectRecordChange(const char* records);
void ExpectPayment(const Cost& price);
// Returns a function that is true once the records that were announced in this frame have changed. Null if
// none were.
Kept<bool()> MakeExpectedChangeCheck();
