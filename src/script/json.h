// JSON texts as script values and back.
#pragma once
#include "script/value.h"

namespace script {

// Objects and lists become tables, null an absent field. A whole number of 15 to 19 digits (an order's id)
// becomes a text, since numbers keep only 14 digits when they are written. Throws Error with the name, line
// and cause. Runs no code, so it is safe for texts from outside.
Value ReadJson(std::string_view text, const std::string& name = "JSON");

// A table whose keys are 1 to n becomes a list, any other one an object with its keys as texts; an empty one
// is "{}". Whole numbers are written without a decimal point. Functions and objects are refused.
std::string WriteJson(const Value& value);

}  // namespace script
