// Converts a value to a table key. Numbers stay numbers.
#pragma once
#include "script/value.h"

namespace script {
inline Key AsKey(const Value& key) {  // the result is valid while the value exists
    return key.type() == Type::Number ? Key(key.Number()) : Key(key.RawText());
}
}  // namespace script
