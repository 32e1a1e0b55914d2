// Base of the classes that tools/typed-records.lua makes from data/schemas/ (docs/data.md).
#pragma once
#include <optional>

#include "rules/records/recordtable.h"

namespace record {

void SetFields(Record& record, const RecordFilter& fields);
void AddAmounts(Record& record, const RecordFilter& amounts);

}  // namespace record

// The record as one of its kind. Throws if it is of another.
template <class Kind>
Kind& As(Record& record) {
    if constexpr (std::is_same_v<Kind, Record>) {
        return record;
    } else {
        if (Kind* typed = dynamic_cast<Kind*>(&record)) return *typed;
        ThrowOtherKind(record, Kind::recordTag);
    }
}
template <class Kind>
const Kind& As(const Record& record) {
    return As<Kind>(const_cast<Record&>(record));
}
template <class Kind>
PtrTo<Kind> AsPtr(const RecordPtr& record) {
    return record ? PtrTo<Kind>(std::shared_ptr<Kind>(record, &As<Kind>(*record))) : nullptr;
}
