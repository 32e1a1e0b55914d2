#pragma once
#include "script/value.h"

namespace script {

Value DeepCopy(const Value& value);  // copies nested tables, too
void Merge(Table into, const Table& from);  // merges nested tables that exist in both

}  // namespace script
