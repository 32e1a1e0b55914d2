// A key that stands in a table or came from a script: a number stays one.
#pragma once
#include "script/value.h"

namespace script {
inline Key AsKey(const Value& key) {  // holds as long as the value does
    return key.type() == Type::Number ? Key(key.Number()) : Key(key.RawText());
}
}  // namespace script
