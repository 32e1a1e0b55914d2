#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "script/value.h"

// The ids of the templates that the work folder holds below "res/config/<kind>/", ascending.
std::vector<int64_t> WorkTemplates(const std::string& kind);
// A table by its name in the work folder, or else among the game's files; throws when there is none.
script::Table ReadWorkFile(const std::string& name);
