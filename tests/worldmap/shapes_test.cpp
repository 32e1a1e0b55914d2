#include "app/models/worldmap/navmesh/shapes.h"

#include <gtest/gtest.h>

using namespace shapes;

TEST(Shapes, VectorsAreCalculated) {
    EXPECT_TRUE(vec_equal(vec_add({1, 3}, {2, 3}), {3, 6}));
    EXPECT_TRUE(vec_equal(vec_sub({3, 6}, {2, 3}), {1, 3}));
    EXPECT_TRUE(vec_equal(vec_mul({1, 3}, 2), {2, 6}));
    EXPECT_DOUBLE_EQ(vec_cross({3, 6}, {2, 3}), -3);
    EXPECT_DOUBLE_EQ(vec_dot({1, 3}, {2, 3}), 11);
    EXPECT_DOUBLE_EQ(vec_length({3, 4}), 5);
    EXPECT_DOUBLE_EQ(vec_distance({1, 2}, {4, 6}), 5);
}

TEST(Shapes, APointLiesLeftRightOrOnALine) {
    const Line2D line{{1, 2}, {3, 5}};
    EXPECT_EQ(line_classify_point(line, {3, 2}).pos, RIGHT);
    EXPECT_EQ(line_classify_point(line, {1, 2}).pos, ONLINE);
    EXPECT_EQ(line_classify_point(line, {1, 3}).pos, LEFT);
    EXPECT_DOUBLE_EQ(line_signed_distance({{1, 1}, {1, 3}}, {2, 2}), 1);
    EXPECT_DOUBLE_EQ(line_signed_distance({{1, 1}, {1, 3}}, {0, 2}), -1);
}

TEST(Shapes, SegmentsCrossTouchOrMiss) {
    const Line2D rising{{1, 1}, {3, 3}};
    const Crossing crossing = line_intersection(rising, {{1, 2}, {3, 2}});
    EXPECT_EQ(crossing.pos, SEGMENTS_INTERSECT);
    EXPECT_TRUE(vec_equal(crossing.point, {2, 2}));
    EXPECT_EQ(line_intersection(rising, {{1, 2}, {2, 3}}).pos, NO_INTERSECTION);
    EXPECT_EQ(line_intersection(rising, {{2, 2}, {4, 4}}).pos, COINSIDE);
    // One end lies on the line.
    EXPECT_TRUE(vec_equal(line_intersection(rising, {{2, 2}, {2, 0}}).point, {2, 2}));
}

TEST(Shapes, TrianglesHoldPointsAndShareSides) {
    const Triangle triangle{{{1, 1}, {4, 4}, {4, 1}}}, other{{{4, 4}, {5, 2}, {4, 1}}};
    EXPECT_TRUE(triangle_ispointin(triangle, {3, 2}));
    EXPECT_FALSE(triangle_ispointin(triangle, {1, 2}));
    EXPECT_EQ(triangle_is_adjacent(triangle, other), std::pair(0, 1));
    EXPECT_FALSE(triangle_is_adjacent(triangle, {{{4, 4}, {5, 5}, {6, 1}}}));
}

TEST(Shapes, OutlinesAreTurnedClockwise) {
    Polygon polygon{{{3, 1}, {4, 3}, {3, 3}, {2, 2}}};
    EXPECT_FALSE(polygon_is_clockwise(polygon));
    EXPECT_TRUE(polygon_is_clockwise({{{2, 2}, {3, 3}, {4, 3}, {3, 1}}}));
    EXPECT_TRUE(polygon_is_clockwise(polygon_clockwise(polygon)));
    EXPECT_TRUE(vec_equal(polygon.vertexs[0], {2, 2}));
    EXPECT_EQ(polygon_rect(polygon), (base::Rect{2, 1, 2, 2}));
}

namespace {

Polygon Box(double left, double bottom, double right, double top) {
    return {{{left, bottom}, {left, top}, {right, top}, {right, bottom}}};
}
double Area(const Polygon& polygon) {
    double twice = 0;
    for (size_t i = 0; i < polygon.vertexs.size(); ++i)
        twice += vec_cross(polygon.vertexs[i], polygon.vertexs[(i + 1) % polygon.vertexs.size()]);
    return std::abs(twice) / 2;
}
// Expects the polygon to have these vertices in this order. The outline may begin at any of them.
void ExpectOutline(Polygon polygon, const std::vector<Vector2f>& expected) {
    ASSERT_EQ(polygon.vertexs.size(), expected.size());
    auto first = std::find_if(polygon.vertexs.begin(), polygon.vertexs.end(),
                              [&](Vector2f vertex) { return vec_equal(vertex, expected[0]); });
    std::rotate(polygon.vertexs.begin(), first, polygon.vertexs.end());
    for (size_t i = 0; i < expected.size(); ++i) EXPECT_TRUE(vec_equal(polygon.vertexs[i], expected[i])) << i;
}

}  // namespace

TEST(Shapes, CrossingOutlinesBecomeOne) {
    const std::vector<Polygon> united = polygon_union(Box(0, 0, 2, 2), Box(1, 1, 3, 3));
    ASSERT_EQ(united.size(), 1u);
    ExpectOutline(united[0], {{1, 2}, {1, 3}, {3, 3}, {3, 1}, {2, 1}, {2, 0}, {0, 0}, {0, 2}});

    // A corner of one outline lies on a side of the other.
    const std::vector<Polygon> touching =
        polygon_union({{{2, 1}, {2, 4}, {3, 4}, {4, 3}}}, {{{1, 4}, {2, 5}, {4, 5}, {4, 1}}});
    ASSERT_EQ(touching.size(), 1u);
    ExpectOutline(touching[0], {{2, 1}, {2, 3}, {1, 4}, {2, 5}, {4, 5}, {4, 1}, {3, 2}});

    // Each long side is crossed twice.
    const std::vector<Polygon> cross = polygon_union(Box(4, 0, 6, 10), Box(0, 4, 10, 6));
    ASSERT_EQ(cross.size(), 1u);
    EXPECT_DOUBLE_EQ(Area(cross[0]), 36);

    EXPECT_TRUE(polygon_union(Box(0, 0, 9, 9), Box(1, 1, 2, 2)).empty());  // one lies inside the other
    std::vector<Polygon> all{Box(0, 0, 2, 2), Box(20, 20, 21, 21), Box(1, 1, 3, 3), Box(2.5, 2.5, 5, 5)};
    polygon_union_all(all);
    EXPECT_EQ(all.size(), 2u);
}
