// Short forms for what data texts may call on a manager:
//
//     using Me = Scripted<CityMgr>;
//     static const script::Methods methods{{"GetMaxTeam", Me::Level<&CityMgr::GetMaxTeam>}, ...};
#pragma once
#include "rules/records/playerdatamgr.h"
#include "script/object.h"

inline int64_t Or(const script::Value& value, int64_t absent) { return value.IsNil() ? absent : value.Int(); }
inline script::Value ToValue(const std::vector<RecordPtr>& records) {
    return script::Table::List(std::vector<script::Value>(records.begin(), records.end()));
}

template <class T>
struct Scripted {
    static T& Self(script::Object& object) { return static_cast<T&>(object); }
    // A question that takes a level, the current one when none is given.
    template <auto method>
    static script::Value Level(script::Object& object, script::Args args) {
        return script::Value((Self(object).*method)(Or(args[0], -1)));
    }
    // A list of records.
    template <auto method>
    static script::Value Records(script::Object& object, script::Args) {
        return ToValue((Self(object).*method)());
    }
};
