// For scripts in the data that show the dots of a view's tabs.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

// The tags whose records can change a tab's dot, and the tabs that each of them concerns.
script::Results CombineListenTags(const std::vector<std::string>& tabViews);
