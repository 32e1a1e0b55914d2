// Sorts records or table rows by a numeric field. The sort is stable.
#pragma once
#include <algorithm>

#include "rules/records/records.h"

template <class Rows>
void SortBy(Rows& rows, const char* field, bool descending = false) {
    struct Field {
        const char* name;
        double operator()(const RecordPtr& record) const { return record->Number(name); }
        double operator()(const script::Table& row) const { return row.Number(name); }
    } value{field};
    std::stable_sort(rows.begin(), rows.end(), [=](const auto& a, const auto& b) {
        return descending ? value(b) < value(a) : value(a) < value(b);
    });
}
