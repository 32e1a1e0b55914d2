// Picks the relevant record where records of finished periods may still exist next to the current one.
#pragma once
#include "rules/records/records.h"

// The record with the latest end time.
template <class Kind>
PtrTo<Kind> LatestRecord(const typename Kind::Fields& filter = {},
                         int64_t (Kind::*end)() const = &Kind::endTime) {
    const auto all = AllRecords<Kind>(filter);
    const auto last = std::ranges::max_element(all, {}, end);
    return last == all.end() ? nullptr : *last;
}
// The first record for which `holds` returns true.
template <class Kind, class Holds>
PtrTo<Kind> FindRecordWhere(const typename Kind::Fields& filter, Holds holds) {
    const auto all = AllRecords<Kind>(filter);
    const auto found = std::ranges::find_if(all, [&](const auto& one) { return holds(*one); });
    return found == all.end() ? nullptr : *found;
}
