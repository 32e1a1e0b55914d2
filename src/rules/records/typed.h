// Base of the classes that tools/typed-records.lua makes from data/schemas/ (docs/data.md).
#pragma once
#include <optional>

#include "rules/records/recordtable.h"

// Base of the classes. It refuses names of columns that are written in the code, as in hero.Int("level"): call
// the column's function instead, hero.level(). Names that are first known at run time can be used.
class KnownRecord : public Record {
  public:
    using Record::Get, Record::Int, Record::Number, Record::Text, Record::Set, Record::Add;
    using Record::Record;
    template <size_t N>
    void Get(const char (&)[N]) const = delete;
    template <size_t N>
    void Int(const char (&)[N]) const = delete;
    template <size_t N>
    void Number(const char (&)[N]) const = delete;
    template <size_t N>
    void Text(const char (&)[N]) const = delete;
    template <size_t N, class Value>
    void Set(const char (&)[N], const Value&) = delete;
    template <size_t N, class Value>
    void Add(const char (&)[N], const Value&) = delete;
};

namespace record {

void SetFields(Record& record, const RecordFilter& fields);
void AddAmounts(Record& record, const RecordFilter& amounts);

// The columns in a class's Fields. Those that aren't named in {.level = 3} are empty.
using Text = std::optional<std::string>;
struct Number : std::optional<int64_t> {
    constexpr Number() = default;
    template <class Value>
    requires std::is_convertible_v<Value, int64_t> && (!std::is_floating_point_v<Value>)
    constexpr Number(Value value) : optional(value) {}
};
template <class Value>
void AddTo(RecordFilter& named, const char* column, const Value& value) {
    if (named.empty()) named.reserve(4);
    named.push_back({column, value});
}

// The name of a column: NameOf(&record::hero::level) is "level".
template <class Kind, class Value>
std::string NameOf(Value (Kind::*column)() const) {
    static const RecordSchema none;
    struct Probe : Kind {
        Probe() : Kind(none, 0) {}
        const Datum* Find(std::string_view name) const override {
            read = name;
            static const Datum zero;
            return &zero;
        }
        mutable std::string read;
    };
    const Probe probe;
    (probe.*column)();
    return probe.read;
}

}  // namespace record

// Makes a record of the schema's class that isn't in a table.
RecordPtr MakeRecord(const RecordSchema& schema, int64_t dataId);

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
