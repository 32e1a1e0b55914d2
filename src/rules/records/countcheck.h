// Records as tables ask for them, in conditions and in the goals of tasks.
#pragma once
#include "rules/records/records.h"
#include "script/value.h"

bool Compare(const std::string& op, double left, double right);
// A field has the value, one of several ({1, 2}), or compares so with it ({opt = ">", value = 1}).
bool PassesFilter(const Record& record, const script::Table& filter);
double CountMatching(
    const script::Table& param);  // {name, filter, value}: how many there are, or the sum of a field
// All that a condition of data texts asks for: such counts and functions.
bool PassesAll(const script::Value& check);
