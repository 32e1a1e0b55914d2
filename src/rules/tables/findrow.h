#pragma once
#include "script/value.h"

// The first row whose field has this value; a null table if there is none or `rows` is null.
script::Table FindRow(const script::Table& rows, const char* field, int64_t value);

// For tables with a single row under an arbitrary key. Returns a null table if the table is empty.
script::Table FirstRow(const script::Table& rows);

// A ConfigCompletion that sets the `id` of each row to its key and removes entries that aren't rows.
void NumberRows(int64_t, script::Table& rows);
