// The union of outlines, computed by the Clipper library. The library uses integers, so lengths are
// multiplied by 2^20.
#include <polyclipping/clipper.hpp>

#include "app/models/worldmap/navmesh/shapes.h"

namespace shapes {
namespace {

using ClipperLib::Path, ClipperLib::Paths;

constexpr double steps = 1 << 20;

Path PathOf(const Polygon& polygon) {
    Path path;
    for (Vector2f vertex : polygon.vertexs)
        path.emplace_back(std::llround(vertex.x * steps), std::llround(vertex.y * steps));
    return path;
}

bool IsInside(const Path& inner, const Path& outer) {
    return std::all_of(inner.begin(), inner.end(), [&](const ClipperLib::IntPoint& point) {
        return ClipperLib::PointInPolygon(point, outer) == 1;
    });
}

}  // namespace

std::vector<Polygon> polygon_union(const Polygon& first, const Polygon& other) {
    const Path paths[] = {PathOf(first), PathOf(other)};
    // Outlines are clockwise, holes counterclockwise.
    ClipperLib::Clipper clipper(ClipperLib::ioReverseSolution);
    for (const Path& path : paths) clipper.AddPath(path, ClipperLib::ptSubject, true);
    Paths united;
    clipper.Execute(ClipperLib::ctUnion, united, ClipperLib::pftNonZero, ClipperLib::pftNonZero);
    const bool areApart =
        std::count_if(united.begin(), united.end(), [](const Path& path) { return !Orientation(path); }) > 1;
    const bool isOneInside =
        united.size() == 1 && (IsInside(paths[0], paths[1]) || IsInside(paths[1], paths[0]));
    if (areApart || isOneInside) return {};
    std::vector<Polygon> polygons;
    for (const Path& path : united) {
        Polygon& polygon = polygons.emplace_back();
        for (const ClipperLib::IntPoint& point : path)
            polygon.vertexs.emplace_back(static_cast<double>(point.X) / steps,
                                         static_cast<double>(point.Y) / steps);
    }
    return polygons;
}

void polygon_union_all(std::vector<Polygon>& polygons) {
    auto unite = [&] {
        for (size_t i = 0; i < polygons.size(); ++i)
            for (size_t j = 0; j < polygons.size(); ++j) {
                if (i == j || !polygon_is_clockwise(polygons[i]) || !polygon_is_clockwise(polygons[j]))
                    continue;
                const std::vector<Polygon> united = polygon_union(polygons[i], polygons[j]);
                if (united.empty()) continue;
                polygons.erase(polygons.begin() + static_cast<std::ptrdiff_t>(std::max(i, j)));
                polygons.erase(polygons.begin() + static_cast<std::ptrdiff_t>(std::min(i, j)));
                polygons.insert(polygons.end(), united.begin(), united.end());
                return true;
            }
        return false;
    };
    while (unite()) {}
}

}  // namespace shapes
