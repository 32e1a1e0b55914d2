#pragma once
#include <optional>
#include <string>

#include "script/value.h"

// How a template's value grows with the skill's level, in the format of descriptions: "+${0.6+(lv-1)*0.6}%".
struct LevelValue {
    std::string text = "0";
    std::optional<double> first;  // value at level 1; nothing if the value isn't a formula
};
// `mode` is "absolute", "percent" or "second".
LevelValue formatLevelValue(const script::Value& formula, const std::string& mode);

std::string Number(double value);  // "35", "1.5"
