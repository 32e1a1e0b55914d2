// Cuts the free ground between outlines into triangles for walks.
#pragma once
#include <optional>

#include "app/models/worldmap/navmesh/shapes.h"

namespace delaunay {

// The first polygon is the outer border, the others are obstacles, merged where they cross. The triangles run clockwise, in
// the order in which they grow from the border.
std::vector<shapes::Triangle> create(const std::vector<shapes::Polygon>& polygons);

struct Circle {
    shapes::Vector2f center;
    double r = 0;
};
std::optional<Circle> circumCircle(shapes::Vector2f a, shapes::Vector2f b,
                                   shapes::Vector2f c);  // none for points on a line
double lineAngle(shapes::Vector2f a, shapes::Vector2f at, shapes::Vector2f b);  // signed, in radians

}  // namespace delaunay
