// Points, segments, triangles and polygons in the plane; y points up. Left and right are meant in the
// direction of the segment.
#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "base/geometry.h"

namespace shapes {

constexpr double tolerance = 1e-6;

struct Vector2f {
    double x = 0, y = 0;
    Vector2f() = default;
    Vector2f(double x, double y) : x(x), y(y) {}
    Vector2f(base::Vec2 point) : x(point.x), y(point.y) {}
    operator base::Vec2() const { return {static_cast<float>(x), static_cast<float>(y)}; }
};
bool vec_equal(Vector2f a, Vector2f b, double tolerance = shapes::tolerance);
inline Vector2f vec_add(Vector2f a, Vector2f b) { return {a.x + b.x, a.y + b.y}; }
inline Vector2f vec_sub(Vector2f a, Vector2f b) { return {a.x - b.x, a.y - b.y}; }
inline Vector2f vec_mul(Vector2f v, double factor) { return {v.x * factor, v.y * factor}; }
inline double vec_cross(Vector2f a, Vector2f b) { return a.x * b.y - a.y * b.x; }
inline double vec_dot(Vector2f a, Vector2f b) { return a.x * b.x + a.y * b.y; }
double vec_length(Vector2f v);
inline double vec_distance(Vector2f a, Vector2f b) { return vec_length(vec_sub(a, b)); }

struct Line2D {
    Vector2f a, b;
};
enum POINT_POS { LEFT = 1, RIGHT, ONLINE };
enum LINE_POS { NO_INTERSECTION = 1, SEGMENTS_INTERSECT, COINSIDE };

struct Side {
    POINT_POS pos;
    double value;  // positive on the right; grows with the segment's length
};
Side line_classify_point(const Line2D& line, Vector2f point, double tolerance = shapes::tolerance);
bool line_equal(const Line2D& a, const Line2D& b);  // true also if the directions are opposite
inline Vector2f line_direction(const Line2D& line) { return vec_sub(line.b, line.a); }
inline double line_length(const Line2D& line) { return vec_distance(line.a, line.b); }
// The distance from the infinite line, positive on the right.
double line_signed_distance(const Line2D& line, Vector2f point);
struct Crossing {
    LINE_POS pos;
    Vector2f point;  // set only for SEGMENTS_INTERSECT
};
Crossing line_intersection(const Line2D& first, const Line2D& second);

struct Triangle {
    Vector2f vertexs[3];  // clockwise
};
Line2D triangle_side(const Triangle& triangle, int opposite);  // the side opposite this vertex
bool triangle_ispointin(const Triangle& triangle, Vector2f point);  // true also on the border
// The indices of the vertices that two triangles with a common side don't share.
std::optional<std::pair<int, int>> triangle_is_adjacent(const Triangle& a, const Triangle& b);

struct Polygon {
    std::vector<Vector2f> vertexs;
};
// Negative where the path turns right.
double polygon_vec_multiply(Vector2f before, Vector2f after, Vector2f middle);
bool polygon_is_clockwise(const Polygon& polygon);
Polygon& polygon_clockwise(Polygon& polygon);  // reverses it if it wasn't clockwise
base::Rect polygon_rect(const Polygon& polygon);
// The intersection with the first edge that the line crosses.
std::optional<Vector2f> polygon_intersect_line(const Polygon& polygon, const Line2D& line);

// For clockwise polygons whose outlines cross; empty if they don't.
std::vector<Polygon> polygon_union(const Polygon& main, const Polygon& second);
void polygon_union_all(std::vector<Polygon>& polygons);  // merges polygons until no two of them cross

}  // namespace shapes
