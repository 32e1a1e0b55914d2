#include "native/valuetree.h"

namespace {

enum : int { Nothing, Number, Text, Table };
constexpr int maximumDepth = 32;

script::Value Read(const TqrNetMsg& message, int depth) {
    if (depth > maximumDepth) throw NetMsgError("a value tree is too deep");
    switch (message.ReadInt()) {
        case Number: return message.ReadDatum<script::Value>();
        case Text: return message.ReadString();
        case Table: {
            script::Table table = script::Table::New();
            for (int count = message.ReadCount(); count > 0; --count) {
                std::string key = message.ReadString();
                table.Set(key, Read(message, depth + 1));
            }
            return table;
        }
        default: return {};
    }
}

}  // namespace

void WriteTree(TqrNetMsg& message, const script::Value& value) {
    switch (value.type()) {
        case script::Type::Number: message.Write(Number).Write(value.Number()); break;
        case script::Type::Text: message.Write(Text).Write(value.RawText()); break;
        case script::Type::Table: {
            std::vector<script::Entry> entries = value.AsTable().Entries();
            message.Write(Table).Write(static_cast<int64_t>(entries.size()));
            for (const script::Entry& entry : entries) {
                message.Write(entry.key.Text());
                WriteTree(message, entry.value);
            }
            break;
        }
        default: message.Write(Nothing);
    }
}

script::Value ReadTree(const TqrNetMsg& message) { return Read(message, 0); }
