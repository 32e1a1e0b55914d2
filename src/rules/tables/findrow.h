#pragma once
#include "script/value.h"

// The first row whose field holds the number; no table when there is none, or no rows.
script::Table FindRow(const script::Table& rows, const char* field, int64_t value);

// Of a table that has one row for all, whatever its key; no table when there is none.
script::Table FirstRow(const script::Table& rows);

void NumberRows(
    int64_t,
    script::Table& rows);  // a ConfigCompletion: each row's key is its `id`, and nothing else stands there
