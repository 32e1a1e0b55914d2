#pragma once
#include "script/value.h"

namespace script {

Value DeepCopy(const Value& value);  // new tables at every depth

}  // namespace script
