#include "rules/tables/findrow.h"

script::Table FindRow(const script::Table& rows, const char* field, int64_t value) {
    if (!rows) return {};
    // Fast path for lists; Entries() copies and sorts all keys.
    for (int i = 1, count = rows.Length(); i <= count; ++i)
        if (script::Table row = rows.Sub(i); row && row.Int(field) == value) return row;
    for (const script::Entry& entry : rows.Entries())
        if (script::Table row = entry.value.AsTable(); row && row.Int(field) == value) return row;
    return {};
}

script::Table FirstRow(const script::Table& table) {
    const std::vector<script::Table> rows = table.Rows();
    return rows.empty() ? script::Table() : rows.front();
}

void SetRowIds(int64_t, script::Table& rows) {
    std::string strays;
    for (const auto& [key, value] : rows.Entries()) {
        if (script::Table row = value.AsTable()) {
            row.Set("id", key.Int());
            continue;
        }
        strays += " " + key.Text();
        key.type() == script::Type::Text ? rows.Set(key.RawText(), {}) : rows.Set(key.Number(), {});
    }
    if (!strays.empty()) throw base::Mismatch("rows that aren't tables are left out:%s", strays);
}
