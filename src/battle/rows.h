// How the battle reads what every table's rows hold.
#pragma once
#include "battle/hex.h"
#include "script/value.h"

namespace battle {

inline int Int(const script::Table& row, script::Key key, int fallback = 0) { return static_cast<int>(row.Int(key, fallback)); }

inline Point ReadPoint(const script::Table& row) {
    return {static_cast<float>(row.Number("x")), static_cast<float>(row.Number("y"))};
}

}  // namespace battle
