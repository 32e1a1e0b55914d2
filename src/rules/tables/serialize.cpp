#include "rules/tables/serialize.h"

#include "base/files.h"
#include "base/log.h"
#include "script/script.h"

Serializer& Serializer::Instance() {
    static auto* serializer = new Serializer;
    return *serializer;
}

script::Value Serializer::unserialize(const std::string& text, const std::string& name) {
    try {
        return Translate(script::Evaluate(text, name));
    } catch (const script::Error& error) {
        printInfo("RGB:ff0000%s", error.what());
        return {};
    }
}

script::Value Serializer::Translate(const script::Value& value) const {
    if (script::Table table = value.AsTable()) {
        if (stringConvertFunc) script::ConvertTexts(table, table, stringConvertFunc);
    } else if (value.type() == script::Type::Text && stringConvertFunc) {
        return stringConvertFunc(value.RawText());
    }
    return value;
}

script::Value Serializer::ReadFile(const std::string& name) {
    script::Value value;
    try {
        base::TheFiles().ReadWithFallback(name, [&](const std::string& text) {
            value = Translate(script::Evaluate(text, name));
            if (value.IsNil()) throw script::Error(name + " is empty");
        });
    } catch (const script::Error& error) {
        printMismatch("%s", error.what());
    }
    return value;
}

namespace {

void Quote(std::string& out, const std::string& text) {
    out += '"';
    for (char c : text) {
        if (c == '"' || c == '\\') out += '\\';
        if (c == '\n')
            out += "\\n";
        else if (c == '\r')
            out += "\\r";
        else if (c == '\0')
            out += "\\000";
        else
            out += c;
    }
    out += '"';
}

void Write(std::string& out, const script::Value& value, int depth) {
    switch (value.type()) {
        case script::Type::Number:
        case script::Type::Boolean: out += value.Text(); return;
        case script::Type::Text: return Quote(out, value.RawText());
        case script::Type::Table: break;
        default: throw script::Error(base::Format("can not serialize a %s type.", TypeName(value.type())));
    }
    if (depth > 100) throw script::Error("can not serialize a table that holds itself");
    const auto entries = value.AsTable().Entries();
    std::vector<std::pair<std::string, const script::Entry*>> sorted;
    sorted.reserve(entries.size());
    for (const script::Entry& entry : entries) sorted.emplace_back(entry.key.Text(), &entry);
    std::ranges::stable_sort(sorted, {}, [](const auto& field) -> const std::string& { return field.first; });
    out += "{\n";
    for (const auto& [name, entry] : sorted) {
        out.append(4 * depth, ' ') += '[';
        Write(out, entry->key, depth + 1);
        out += "]=";
        Write(out, entry->value, depth + 1);
        out += ",\n";
    }
    out.append(4 * (depth - 1), ' ') += '}';
}

}  // namespace

std::string Serializer::serialize(const script::Value& value) const {
    std::string out;
    if (!value.IsNil()) Write(out, value, 1);
    return out;
}
