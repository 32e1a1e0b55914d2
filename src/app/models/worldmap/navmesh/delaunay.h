// Divides the free ground between outlines into triangles, for pathfinding.
#pragma once
#include <optional>

#include "app/models/worldmap/navmesh/shapes.h"

namespace delaunay {

// Divides an area into triangles. The first polygon is its outer border. The others are obstacles, which must
// be merged if they cross. The triangles are clockwise, in the order in which they grow from the border.
std::vector<shapes::Triangle> create(const std::vector<shapes::Polygon>& polygons);

struct Circle {
    shapes::Vector2f center;
    double r = 0;
};
// Returns the circle through three points, or nothing if they are on one line.
std::optional<Circle> circumCircle(shapes::Vector2f a, shapes::Vector2f b, shapes::Vector2f c);
double lineAngle(shapes::Vector2f a, shapes::Vector2f at, shapes::Vector2f b);  // signed, in radians

}  // namespace delaunay
