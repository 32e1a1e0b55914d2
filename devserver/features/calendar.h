// The events that run, by the week: each lord has rows of those that are for him.
#pragma once
#include "devserver/server.h"

namespace dev {

// A "recharge" row whose count is a day's begins anew with the day; what he didn't take before comes by letter.
void CountAnew(Lord& lord, Row& event);
void CountSpent(Lord& lord, int64_t diamonds);  // in events that reward spending
void CountRecruits(Lord& lord, int64_t style, int64_t amount);  // heroes from the tavern, in the ranking event around some heroes

}  // namespace dev
