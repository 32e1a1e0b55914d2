// Converts a record filter of data scripts: {field = value}.
#pragma once
#include "rules/records/recordtable.h"

template <>
struct script::Convert<RecordFilter> {
    static RecordFilter From(const Value& value) {
        RecordFilter fields;
        for (const Entry& entry : value.AsTable().Entries())
            fields.push_back({entry.key.Text(), Datum::From(entry.value)});
        return fields;
    }
};
