#include "rules/tables/arguments.h"

#include "script/object.h"

std::vector<script::Value> ListArguments(const script::Table& list, int first) {
    std::vector<script::Value> arguments;
    if (!list) return arguments;
    for (const script::Entry& entry : list.Entries()) {
        if (entry.key.type() != script::Type::Number || entry.key.Int() < first) continue;
        auto place = static_cast<size_t>(entry.key.Int() - first);
        constexpr size_t most = 64;  // a higher index is a mistake in the table
        if (place >= most)
            throw script::Error("a function call in a table has too many arguments: " + entry.key.Text());
        arguments.resize(place + 1);
        arguments[place] = entry.value;
    }
    return arguments;
}

script::Value CallMethod(script::Object& object, const std::string& method,
                         const std::vector<script::Value>& arguments) {
    return object.ScriptCall(method, script::Args(arguments.data(), arguments.size()));
}
