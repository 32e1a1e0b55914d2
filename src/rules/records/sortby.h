// Sorts records or rows of config tables by a number. The sort is stable.
//
//     SortBy(teams, &record::team::pos);
//     SortBy(rows, &config::season::warLevel);
#pragma once
#include <algorithm>

#include "rules/records/records.h"

template <class Rows, class Column>
void SortBy(Rows& rows, Column column, bool descending = false) {
    const auto value = [column](const auto& row) {
        if constexpr (!std::is_member_function_pointer_v<Column>)
            return row->Number(column);
        else if constexpr (std::is_invocable_v<Column, decltype(row)>)
            return std::invoke(column, row);
        else
            return (row.*column)(0);
    };
    std::stable_sort(rows.begin(), rows.end(), [=](const auto& a, const auto& b) {
        return descending ? value(b) < value(a) : value(a) < value(b);
    });
}
