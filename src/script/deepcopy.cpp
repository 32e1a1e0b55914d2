#include "script/deepcopy.h"

namespace script {
namespace {

Value CopyAt(const Value& value, int depth) {
    constexpr int deepest = 100;
    const Table table = value.AsTable();
    if (!table) return value;
    if (depth > deepest) throw Error("a table holds itself or is nested too deeply");
    Table copy = Table::New();
    for (const auto& [key, field] : table.Entries())
        key.type() == Type::Number ? copy.Set(key.Number(), CopyAt(field, depth + 1))
                                   : copy.Set(key.RawText(), CopyAt(field, depth + 1));
    return copy;
}

}  // namespace

Value DeepCopy(const Value& value) { return CopyAt(value, 0); }

}  // namespace script
