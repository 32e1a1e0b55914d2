// Popup for choosing an alliance's flag, with a carousel each for the cloth, its colour and the emblem.
#pragma once
#include <array>

#include "script/value.h"

using FlagOption = std::array<int, 3>;  // flag, colour, emblem, from 1
FlagOption GetFlagMaxIndex();  // the number of choices for each part
script::Value ToValue(const FlagOption& option);
FlagOption ReadFlagOption(const script::Value& value);  // {1, 1, 1} for nil
