// Picks the relevant record where records of finished periods may still exist next to the current one.
#pragma once
#include "rules/records/records.h"

// The record with the latest end time.
inline RecordPtr LatestRecord(const char* tag, const RecordFilter& filter, const char* end = "endTime") {
    const RecordList all = AllRecords(tag, filter);
    const auto last =
        std::ranges::max_element(all, {}, [end](const RecordPtr& one) { return one->Int(end); });
    return last == all.end() ? nullptr : *last;
}

// The first record for which `holds` returns true.
template <class Holds>
RecordPtr FindRecordWhere(const char* tag, const RecordFilter& filter, Holds holds) {
    const RecordList all = AllRecords(tag, filter);
    const auto found = std::ranges::find_if(all, [&](const RecordPtr& one) { return holds(*one); });
    return found == all.end() ? nullptr : *found;
}

// The same with the record's class (typed.h).
template <class Kind>
PtrTo<Kind> LatestRecord(const typename Kind::Fields& filter = {},
                         int64_t (Kind::*end)() const = &Kind::endTime) {
    const auto all = AllRecords<Kind>(filter);
    const auto last = std::ranges::max_element(all, {}, end);
    return last == all.end() ? nullptr : *last;
}
template <class Kind, class Holds>
PtrTo<Kind> FindRecordWhere(const typename Kind::Fields& filter, Holds holds) {
    const auto all = AllRecords<Kind>(filter);
    const auto found = std::ranges::find_if(all, [&](const auto& one) { return holds(*one); });
    return found == all.end() ? nullptr : *found;
}
