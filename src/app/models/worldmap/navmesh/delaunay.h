// Divides the free ground between outlines into triangles, for pathfinding.
#pragma once
#include <optional>

#include "app/models/worldmap/navmesh/shapes.h"

namespace delaunay {

// The first polygon is the outer border. The others are obstacles, which must be merged if they cross. The
// triangles are clockwise, in the order in which they grow from the border.
std::vector<shapes::Triangle> create(const std::vector<shapes::Polygon>& polygons);

struct Circle {
    shapes::Vector2f center;
    double r = 0;
};
// Nothing for points on one line.
std::optional<Circle> circumCircle(shapes::Vector2f a, shapes::Vector2f b, shapes::Vector2f c);
double lineAngle(shapes::Vector2f a, shapes::Vector2f at, shapes::Vector2f b);  // signed, in radians

}  // namespace delaunay
