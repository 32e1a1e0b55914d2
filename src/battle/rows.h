// Reads integers from rows of tables.
#pragma once
#include "script/points.h"

namespace battle {

inline int Int(int64_t value) { return static_cast<int>(value); }
inline int Int(const script::Table& row, script::Key key, int fallback = 0) {
    return Int(row.Int(key, fallback));
}

}  // namespace battle
