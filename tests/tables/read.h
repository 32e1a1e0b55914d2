#pragma once
#include <string>

#include "script/value.h"

namespace tables {

// "skills/30031": a table below config/ with its formulas compiled.
script::Table Read(const std::string& name);

}  // namespace tables
