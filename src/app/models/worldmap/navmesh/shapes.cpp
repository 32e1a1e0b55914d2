#include "app/models/worldmap/navmesh/shapes.h"

#include <algorithm>
#include <cmath>

namespace shapes {

bool vec_equal(Vector2f a, Vector2f b, double tolerance) {
    return std::abs(a.x - b.x) < tolerance && std::abs(a.y - b.y) < tolerance;
}

double vec_length(Vector2f v) { return std::hypot(v.x, v.y); }

Side line_classify_point(const Line2D& line, Vector2f point, double tolerance) {
    const double value =
        (point.x - line.a.x) * (line.b.y - line.a.y) - (point.y - line.a.y) * (line.b.x - line.a.x);
    return {value > tolerance ? RIGHT : value < -tolerance ? LEFT : ONLINE, value};
}

bool line_equal(const Line2D& a, const Line2D& b) {
    return (vec_equal(a.a, b.a) && vec_equal(a.b, b.b)) || (vec_equal(a.a, b.b) && vec_equal(a.b, b.a));
}

double line_signed_distance(const Line2D& line, Vector2f point) {
    return line_classify_point(line, point).value / line_length(line);
}

Crossing line_intersection(const Line2D& first, const Line2D& second) {
    auto apart = [](double a1, double b1, double a2, double b2) {
        return std::min(a1, b1) > std::max(a2, b2) || std::min(a2, b2) > std::max(a1, b1);
    };
    if (apart(first.a.x, first.b.x, second.a.x, second.b.x) ||
        apart(first.a.y, first.b.y, second.a.y, second.b.y))
        return {NO_INTERSECTION, {}};
    const Side begin = line_classify_point(first, second.a), end = line_classify_point(first, second.b);
    if (begin.pos == ONLINE && end.pos == ONLINE) return {COINSIDE, {}};
    if (begin.pos == end.pos ||
        line_classify_point(second, first.a).pos == line_classify_point(second, first.b).pos)
        return {NO_INTERSECTION, {}};
    const double before = std::abs(begin.value), after = std::abs(end.value);
    return {SEGMENTS_INTERSECT,
            vec_mul(vec_add(vec_mul(second.b, before), vec_mul(second.a, after)), 1 / (before + after))};
}

Line2D triangle_side(const Triangle& triangle, int opposite) {
    return {triangle.vertexs[(opposite + 1) % 3], triangle.vertexs[(opposite + 2) % 3]};
}

bool triangle_ispointin(const Triangle& triangle, Vector2f point) {
    for (int side : {2, 0, 1})
        if (line_classify_point(triangle_side(triangle, side), point).pos == LEFT) return false;
    return true;
}

std::optional<std::pair<int, int>> triangle_is_adjacent(const Triangle& a, const Triangle& b) {
    // Both numbers begin with 3, the sum of the indices 0, 1 and 2. Without the indices of the two shared
    // vertices, the index of the remaining vertex is left.
    int shared = 0, first = 3, second = 3;
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j)
            if (vec_equal(a.vertexs[i], b.vertexs[j])) ++shared, first -= i, second -= j;
    if (shared != 2) return {};
    return std::pair(first, second);
}

double polygon_vec_multiply(Vector2f before, Vector2f after, Vector2f middle) {
    return vec_cross(vec_sub(middle, before), vec_sub(after, middle));
}

bool polygon_is_clockwise(const Polygon& polygon) {
    const auto& points = polygon.vertexs;
    if (points.empty()) return false;
    const auto top = std::min_element(points.begin(), points.end(), [](Vector2f a, Vector2f b) {
        return a.y != b.y ? a.y > b.y : a.x < b.x;
    });
    const size_t at = static_cast<size_t>(top - points.begin()), count = points.size();
    return polygon_vec_multiply(points[(at + count - 1) % count], points[(at + 1) % count], *top) < 0;
}

Polygon& polygon_clockwise(Polygon& polygon) {
    if (!polygon_is_clockwise(polygon)) std::reverse(polygon.vertexs.begin(), polygon.vertexs.end());
    return polygon;
}

base::Rect polygon_rect(const Polygon& polygon) {
    if (polygon.vertexs.empty()) return {};
    Vector2f low = polygon.vertexs[0], high = low;
    for (Vector2f point : polygon.vertexs) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    const base::Vec2 corner = low, size = vec_sub(high, low);
    return {corner.x, corner.y, size.x, size.y};
}

std::optional<Vector2f> polygon_intersect_line(const Polygon& polygon, const Line2D& line) {
    const auto& points = polygon.vertexs;
    for (size_t i = 0; i < points.size(); ++i) {
        const Crossing crossing = line_intersection({points[i], points[(i + 1) % points.size()]}, line);
        if (crossing.pos == SEGMENTS_INTERSECT) return crossing.point;
    }
    return {};
}

}  // namespace shapes
