// Lists over the whole screen from which a value, or several, are picked. A tap beside the list closes it.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

using SelectValues = std::vector<script::Value>;

// One value. Without as many texts as values, the values themselves are shown.
void PopUpSelect(const SelectValues& list, const std::vector<std::string>& showList,
                 std::function<void(const script::Value& picked)> onPick);
// Several values, kept in `selected` as they are tapped; what the list doesn't offer is taken out of it
// first.
void PopUpMultySelect(const SelectValues& list, const std::vector<std::string>& showList,
                      script::Table selected, std::function<void(const script::Table& selected)> onConfirm);
