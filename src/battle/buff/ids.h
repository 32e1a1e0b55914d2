// Lists of numbers and texts as templates hold them.
#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "script/value.h"

namespace battle {

inline std::vector<int> Ids(const script::Table& list) {
    std::vector<int> ids;
    for (double number : list.Numbers()) ids.push_back(static_cast<int>(number));
    return ids;
}

inline bool Contains(const std::vector<int>& ids, int id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// The parts of a text between the separators; none for an empty text.
inline std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        parts.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

}  // namespace battle
