#include "app/models/editor/serialize.h"

#include "base/format.h"

namespace editor {
namespace {

std::string Quoted(const std::string& text) {
    std::string out = "\"";
    for (size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        bool isControl = static_cast<unsigned char>(c) < ' ' || c == 127;
        if (c == '"' || c == '\\' || c == '\n') {
            out += '\\';
            out += c;
        } else if (isControl) {
            bool digitFollows = i + 1 < text.size() && text[i + 1] >= '0' && text[i + 1] <= '9';
            out += base::Format(digitFollows ? "\\%03d" : "\\%d", static_cast<int>(c));
        } else {
            out += c;
        }
    }
    return out + "\"";
}

}  // namespace

std::optional<std::string> serialize(const script::Value& value, int depth) {
    using script::Type;
    switch (value.type()) {
        case Type::Nil: return std::nullopt;
        case Type::Number:
        case Type::Boolean: return value.Text();
        case Type::Text: return Quoted(value.RawText());
        case Type::Table: break;
        default: throw script::Error(base::Format("can not serialize a %s type.", TypeName(value.type())));
    }
    if (depth > 100) throw script::Error("can not serialize a table that holds itself");
    std::string out = "{\n";
    for (const auto& [key, field] : value.AsTable().Entries())
        out += std::string(4 * depth, ' ') + "[" + *serialize(key, depth + 1) +
               "]=" + *serialize(field, depth + 1) + ",\n";
    return out + std::string(4 * (depth - 1), ' ') + "}";
}

script::Value unserialize(const script::Value& text, const script::LiteralLimits& limits) {
    using script::Type;
    if (text.IsNil() || text.type() == Type::Number || text.type() == Type::Boolean) return text;
    if (text.type() != Type::Text)
        throw script::Error(base::Format("can not unserialize a %s type.", TypeName(text.type())));
    const std::string& literal = text.RawText();
    size_t start = literal.find_first_not_of(" \t\r\n");
    if (start == std::string::npos || literal.compare(start, 6, "return") == 0) return {};
    try {
        return script::ReadLiteral(literal, limits);
    } catch (const script::Error&) {
        return {};
    }
}

}  // namespace editor
