#pragma once
#include "script/configrow.h"

// The first row whose field has this value; a null table if there is none or `rows` is null.
script::Table FindRow(const script::Table& rows, const char* field, int64_t value);

// The same for a column of a config table: FindRow(Config<config::season>(), &config::season::id, id).
template <class Row>
Row FindRow(const ConfigTable<Row>& rows, int64_t (Row::*column)(int64_t) const, int64_t value) {
    // Fast path for lists; Rows() copies and sorts all keys.
    for (int i = 1, count = rows.Length(); i <= count; ++i)
        if (const Row row = rows.Sub(i); row && (row.*column)(0) == value) return row;
    for (const Row& row : rows.Rows())
        if ((row.*column)(0) == value) return row;
    return {};
}

// The first row, for tables with a single row under an arbitrary key. A null table if there is none.
script::Table FirstRow(const script::Table& rows);
template <class Row>
Row FirstRow(const ConfigTable<Row>& rows) {
    return FirstRow(static_cast<const script::Table&>(rows));
}

// A ConfigCompletion that sets the `id` of each row to its key and removes entries that aren't rows.
void SetRowIds(int64_t, script::Table& rows);
