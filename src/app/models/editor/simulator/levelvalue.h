#pragma once
#include <optional>
#include <string>

#include "script/value.h"

// How a value of a template grows with the skill's level, as descriptions write it: "+${0.6+(lv-1)*0.6}%".
struct LevelValue {
    std::string text = "0";
    std::optional<double> first;  // at level 1; none when the value is no formula
};
// The mode is "absolute", "percent" or "second".
LevelValue formatLevelValue(const script::Value& formula, const std::string& mode);

std::string Number(double value);  // "35", "1.5"
