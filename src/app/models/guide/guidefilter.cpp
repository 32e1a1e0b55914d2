#include "app/models/guide/guidefilter.h"

#include <charconv>

#include "base/log.h"
#include "rules/tables/arguments.h"
#include "script/object.h"

namespace {

using script::Table;
using script::Type;
using script::Value;

// "btTab_2" names the second element of the list `btTab`.
Value FindMember(const Value& object, const std::string& key) {
    size_t cut = key.find('_');
    if (cut == std::string::npos) return object[key];
    std::string second = key.substr(cut + 1, key.find('_', cut + 1) - cut - 1);
    int number = 0;
    std::from_chars(second.data(), second.data() + second.size(), number);
    if (std::to_string(number) != second) return object[key];
    Table list = object[key.substr(0, cut)].AsTable();
    return list ? list[number] : Value();
}

bool Passes(const Value& object, const Value& key, const Value& expected);

bool PassesAll(const Value& object, const Table& entries) {
    for (const script::Entry& entry : entries.Entries())  // numeric keys come first
        if (!Passes(object, entry.key, entry.value)) return false;
    return true;
}

bool Passes(const Value& object, const Value& key, const Value& expected) {
    if (expected.type() == Type::Function) return expected.AsFunction()(object).IsTrue();
    std::string name = key.Text();
    Value member = FindMember(object, name);
    script::ObjectPtr native = object.AsObject();
    const bool isNative = native && native->HasScriptFunction(name);
    if (member.type() == Type::Function || (member.IsNil() && isNative)) {
        const Table call = expected.AsTable();
        if (!call) return false;
        std::vector<Value> arguments = ListArguments(call.Sub("param"));
        if (isNative) return CallMethod(*native, name, arguments) == call["value"];
        arguments.insert(arguments.begin(), object);
        return member.AsFunction().Call({arguments.data(), arguments.size()}) == call["value"];
    }
    if (member.type() == Type::Table || member.type() == Type::Object) {
        Table entries = expected.AsTable();
        return entries && PassesAll(member, entries);
    }
    return !member.IsNil() && member == expected;
}

}  // namespace

bool _checkGuideInfoMatch(const Value& view, const Value& filter) try {
    if (filter.type() == Type::Function) return filter.AsFunction()(view).IsTrue();
    return !filter.AsTable() || PassesAll(view, filter.AsTable());
} catch (const std::exception& error) {  // may come from a method that the filter calls by name
    printMismatch("a guide's filter: %s", error.what());
    return false;
}
