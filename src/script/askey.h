// Converts a value to a table key. Numbers stay numbers.
#pragma once
#include "script/value.h"

namespace script {
inline Key AsKey(const Value& key) {  // valid as long as the value
    return key.type() == Type::Number ? Key(key.Number()) : Key(key.RawText());
}
}  // namespace script
