#pragma once
#include "script/value.h"

// The first row whose field has this value; a null table if there is none or `rows` is null.
script::Table FindRow(const script::Table& rows, const char* field, int64_t value);

// The first row, for tables with a single row under an arbitrary key. A null table if there is none.
script::Table FirstRow(const script::Table& rows);

// A ConfigCompletion that sets the `id` of each row to its key and removes entries that aren't rows.
void SetRowIds(int64_t, script::Table& rows);
