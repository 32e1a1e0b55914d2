// Full-screen lists for selecting one or several values. A tap outside the list closes it.
#pragma once
#include <string>
#include <vector>

#include "base/kept.h"
#include "script/value.h"

using SelectValues = std::vector<script::Value>;

// Selects one value. If `showList` doesn't have as many entries as `list`, the values themselves are shown.
void PopUpSelect(const SelectValues& list, const std::vector<std::string>& showList,
                 Kept<void(const script::Value& picked)> onPick);
// Selects several values. `selected` changes with every tap. Values that aren't in `list`
// are removed from it first.
void PopUpMultySelect(const SelectValues& list, const std::vector<std::string>& showList,
                      script::Table selected, Kept<void(const script::Table& selected)> onConfirm);
