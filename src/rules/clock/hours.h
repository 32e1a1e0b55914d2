#pragma once
#include "script/value.h"

bool IsWithin(const script::Table& hours);  // of every day: {from, to}, each {hour, min, second}
