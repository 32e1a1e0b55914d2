#pragma once
#include <string>

#include "script/value.h"

namespace tables {

// Reads a table below config/, such as "skills/30031", and compiles its formulas.
script::Table Read(const std::string& name);

}  // namespace tables
