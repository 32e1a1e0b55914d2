// Sorts records or table rows by a number. The sort is stable.
//
//     SortBy(teams, &record::team::pos);
//     SortBy(rows, "sort");
#pragma once
#include <algorithm>

#include "rules/records/records.h"

template <class Rows, class Column>
void SortBy(Rows& rows, Column column, bool descending = false) {
    const auto value = [column](const auto& row) {
        if constexpr (std::is_member_function_pointer_v<Column>)
            return std::invoke(column, row);
        else if constexpr (requires { row->Number(column); })
            return row->Number(column);
        else
            return row.Number(column);
    };
    std::stable_sort(rows.begin(), rows.end(), [=](const auto& a, const auto& b) {
        return descending ? value(b) < value(a) : value(a) < value(b);
    });
}
