// Arguments that a data text lists for a call.
#pragma once
#include <vector>

#include "script/value.h"

// From element `first` to the last one that is there; a gap is passed on as nil.
std::vector<script::Value> ListArguments(const script::Table& list, int first = 1);
script::Value CallMethod(script::Object& object, const std::string& method,
                         const std::vector<script::Value>& arguments);
