// Points in the form that tables use: {x = ..., y = ...}.
#pragma once
#include "base/geometry.h"
#include "script/object.h"

namespace script {

inline base::Vec2 ReadPoint(const Table& row) {
    return {Convert<float>::From(row["x"]), Convert<float>::From(row["y"])};
}
inline Table PointTable(base::Vec2 point) { return Table::New({{"x", point.x}, {"y", point.y}}); }
inline Table RectTable(const base::Rect& box) {
    return Table::New({{"x", box.x}, {"y", box.y}, {"width", box.width}, {"height", box.height}});
}

template <>
struct Convert<base::Vec2> {
    static base::Vec2 From(const Value& value) { return ReadPoint(value.ReadTable()); }
};

}  // namespace script
