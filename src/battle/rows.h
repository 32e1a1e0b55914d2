// Reads integers from rows of tables.
#pragma once
#include "script/points.h"

namespace battle {

inline int Int(const script::Table& row, script::Key key, int fallback = 0) {
    return static_cast<int>(row.Int(key, fallback));
}

}  // namespace battle
