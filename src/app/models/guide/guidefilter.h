// The conditions of a guide's step on the view that it belongs to: a function, or a table of members and
// their required values.
//
//     filter = {btTab_4 = {bt = {isBright = {value = true}}},
//               function(view) return view:isHaveReward() end}
#pragma once
#include "script/value.h"

bool _checkGuideInfoMatch(const script::Value& view, const script::Value& filter);
