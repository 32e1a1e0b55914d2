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
        return Translated(script::Evaluate(text, name));
    } catch (const script::Error& error) {
        printInfo("RGB:ff0000%s", error.what());
        return {};
    }
}

script::Value Serializer::Translated(const script::Value& value) const {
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
        base::TheFiles().Use(
            name, [&](const std::string& text) { value = Translated(script::Evaluate(text, name)); });
    } catch (const script::Error& error) {
        printMismatch("%s", error.what());
    }
    return value;
}

namespace {

std::string Quoted(const std::string& text) {
    std::string out = "\"";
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
    return out + "\"";
}

std::string Written(const script::Value& value, int depth) {
    switch (value.type()) {
        case script::Type::Number:
        case script::Type::Boolean: return value.Text();
        case script::Type::Text: return Quoted(value.RawText());
        case script::Type::Table: break;
        default: throw script::Error(base::Format("can not serialize a %s type.", TypeName(value.type())));
    }
    if (depth > 100) throw script::Error("can not serialize a table that holds itself");
    auto entries = value.AsTable().Entries();
    std::stable_sort(entries.begin(), entries.end(),
                     [](const auto& a, const auto& b) { return a.key.Text() < b.key.Text(); });
    std::string out = "{\n";
    for (const auto& [key, field] : entries)
        out += std::string(4 * depth, ' ') + "[" + Written(key, depth + 1) +
               "]=" + Written(field, depth + 1) + ",\n";
    return out + std::string(4 * (depth - 1), ' ') + "}";
}

}  // namespace

std::string Serializer::serialize(const script::Value& value) const {
    return value.IsNil() ? std::string() : Written(value, 1);
}
