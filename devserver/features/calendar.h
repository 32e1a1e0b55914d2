// The weekly calendar of events. Each lord has rows for the events that are open to them.
#pragma once
#include "devserver/server.h"
#include "record/names/activity.h"

namespace dev {

// Restarts a "recharge" event with a daily count if a new day has begun. Unclaimed rewards are sent by mail.
void RestartDailyCount(Lord& lord, record::recharge& event);
void CountSpentDiamonds(Lord& lord, int64_t diamonds);  // counts in events that reward spending
// Counts heroes from the tavern in the ranking event for limited heroes.
void AddRecruitsToRanking(Lord& lord, int64_t style, int64_t amount);

}  // namespace dev
