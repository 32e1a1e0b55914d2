// Reads and searches lists of ids, which many templates contain.
#pragma once
#include <algorithm>
#include <vector>

#include "script/value.h"

namespace battle {

inline std::vector<int> ReadIds(const script::Table& list) {
    std::vector<int> ids;
    for (double number : list.Numbers()) ids.push_back(static_cast<int>(number));
    return ids;
}

inline bool Contains(const std::vector<int>& ids, int id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

}  // namespace battle
