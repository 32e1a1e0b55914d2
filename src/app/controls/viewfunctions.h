// The toolkit's functions that every bound view carries as fields: a layout's "$tag_function" and data texts call them by name,
// with the node first.
#pragma once
#include <string_view>

#include "script/value.h"

script::Value ViewFunction(std::string_view name);  // nil when there is none of that name
