// For data texts that show the dots of a view's tabs.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

// The tags whose records can alter a tab's dot, and which tabs each of them concerns.
script::Results TagsOf(const std::vector<std::string>& tabViews);
