// Tables that other programs write. As in `Config`, a mistake costs what its file would have brought.
#pragma once
#include <string>

#include "script/value.h"

script::Table ReadJsonFile(const std::string& name);  // none when it is missing or broken, which is told
