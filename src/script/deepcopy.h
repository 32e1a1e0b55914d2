#pragma once
#include "script/value.h"

namespace script {

Value DeepCopy(const Value& value);  // new tables at every depth
void Merge(Table into, const Table& from);  // tables that both have grow together

}  // namespace script
