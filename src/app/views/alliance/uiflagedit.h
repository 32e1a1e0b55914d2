// Choosing an alliance's flag: the cloth, its colour, the emblem, each in a carousel.
#pragma once
#include <array>

#include "script/value.h"

using FlagOption = std::array<int, 3>;  // flag, colour, emblem, from 1
FlagOption GetFlagMaxIndex();           // how many there are of each
script::Value ToValue(const FlagOption& option);
FlagOption ReadFlagOption(const script::Value& value);  // 1, 1, 1 for nothing
