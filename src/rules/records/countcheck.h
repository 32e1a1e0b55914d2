// Record conditions as data tables write them, for example in conditions and task goals.
#pragma once
#include "config/names/tasks.h"
#include "rules/records/records.h"
#include "script/value.h"

bool Compare(const std::string& op, double left, double right);
// True if every field has the given value, has one of several values ({1, 2}), or satisfies a comparison
// ({opt = ">", value = 1}).
bool PassesFilter(const Record& record, const script::Table& filter);
// Number of records that match {name, filter}, or the sum of their field "value" if it is given.
double CountMatching(const config::taskgoal& param);
// Checks all conditions of a data table: record counts and functions.
bool PassesAllChecks(const script::Value& check);
