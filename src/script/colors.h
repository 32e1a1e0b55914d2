// Colours in the form that tables use: {r = ..., g = ..., b = ...}.
#pragma once
#include "base/geometry.h"
#include "script/value.h"

namespace script {

inline base::Color ReadColor(const Table& row) {
    const auto part = [&](const char* name) { return static_cast<uint8_t>(row.Int(name)); };
    return {part("r"), part("g"), part("b")};
}
inline Table ColorTable(base::Color color) {
    return Table::New({{"r", color.r}, {"g", color.g}, {"b", color.b}});
}

}  // namespace script
