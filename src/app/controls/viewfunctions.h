// Functions that every bound view has as fields. A layout's "$tag_function" and scripts in the data call them
// by name, with the node as the first argument.
#pragma once
#include <string_view>

#include "script/value.h"

script::Value FindViewFunction(std::string_view name);  // nil if there is none
