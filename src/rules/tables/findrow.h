#pragma once
#include "script/value.h"

// The first row whose field holds the number; no table when there is none, or no rows.
script::Table FindRow(const script::Table& rows, const char* field, int64_t value);
