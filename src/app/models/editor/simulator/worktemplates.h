#pragma once
#include <cstdint>
#include <string>
#include <vector>

// The ids of the templates that the work folder holds below "res/config/<kind>/", ascending.
std::vector<int64_t> WorkTemplates(const std::string& kind);
