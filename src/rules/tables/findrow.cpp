#include "rules/tables/findrow.h"

script::Table FindRow(const script::Table& rows, const char* field, int64_t value) {
    if (!rows) return {};
    for (const script::Entry& entry : rows.Entries())
        if (script::Table row = entry.value.AsTable(); row && row.Int(field) == value) return row;
    return {};
}
