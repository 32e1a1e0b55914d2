// Calls methods with arguments that are listed in a data table.
#pragma once
#include <vector>

#include "script/value.h"

// Elements from `first` to the last one. Gaps are passed as nil.
std::vector<script::Value> ListArguments(const script::Table& list, int first = 1);
script::Value CallMethod(script::Object& object, const std::string& method,
                         const std::vector<script::Value>& arguments);
