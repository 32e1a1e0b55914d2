#pragma once
#include <string>

#include "script/value.h"

// Daily time ranges: {from, to}, each {hour, min, second}.
bool IsNowWithin(const script::Table& hours);
std::string HoursText(const script::Table& hours);  // "0:00 - 9:00"
