#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "script/value.h"

// The ids of the templates in the work folder's "res/config/<kind>/", ascending.
std::vector<int64_t> WorkTemplateIds(const std::string& kind);
// Reads a table from the work folder, or from the game's files if it isn't there. Throws if there is none.
script::Table ReadWorkFile(const std::string& name);
