#include "script/deepcopy.h"

namespace script {

Value DeepCopy(const Value& value) {
    Table table = value.AsTable();
    if (!table) return value;
    Table copy = Table::New();
    for (const auto& [key, field] : table.Entries())
        key.type() == Type::Number ? copy.Set(key.Number(), DeepCopy(field))
                                   : copy.Set(key.RawText(), DeepCopy(field));
    return copy;
}

}  // namespace script
