// Points as tables hold them: {x = ..., y = ...}.
#pragma once
#include "base/geometry.h"
#include "script/value.h"

namespace script {

inline base::Vec2 ReadPoint(const Table& row) {
    return {static_cast<float>(row.Number("x")), static_cast<float>(row.Number("y"))};
}

}  // namespace script
