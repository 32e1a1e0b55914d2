// JSON texts as script values and back.
#pragma once
#include "script/value.h"

namespace script {

// Objects and lists become tables, null an absent field, a whole number of 15 to 19 digits (an order's) a text: numbers keep 14
// when they are written. Throws Error with the name, line and cause. Runs nothing, so it is fit for texts from outside.
Value ReadJson(std::string_view text, const std::string& name = "JSON");

// A table whose keys are 1 to n becomes a list, any other one an object with its keys as texts; an empty one is "{}".
// Whole numbers are written without a point, functions and objects are refused.
std::string WriteJson(const Value& value);

}  // namespace script
