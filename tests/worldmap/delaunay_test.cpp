#include "app/models/worldmap/navmesh/delaunay.h"

#include <gtest/gtest.h>

#include "script/value.h"

using namespace shapes;

namespace {

Polygon Box(double left, double bottom, double right, double top) {
    return {{{left, bottom}, {left, top}, {right, top}, {right, bottom}}};
}

std::string Text(const std::vector<Triangle>& triangles) {
    std::string text;
    for (const Triangle& triangle : triangles) {
        for (Vector2f point : triangle.vertexs)
            text += script::Value(point.x).Text() + "," + script::Value(point.y).Text() + " ";
        text += "\n";
    }
    return text;
}

}  // namespace

TEST(Delaunay, FillsTheGroundAroundAnObstacle) {
    EXPECT_EQ(Text(delaunay::create({Box(0, 0, 8, 6)})), "0,0 0,6 8,6 \n0,0 8,6 8,0 \n");
    EXPECT_EQ(
        Text(delaunay::create({Box(0, 0, 10, 10), Box(4, 4, 6, 6)})),
        "0,0 0,10 4,4 \n4,4 0,10 4,6 \n4,6 0,10 10,10 \n4,6 10,10 6,6 \n6,6 10,10 10,0 \n6,6 10,0 6,4 \n"
        "6,4 10,0 0,0 \n6,4 0,0 4,4 \n");
}

TEST(Delaunay, TrianglesCoverTheGroundOnce) {
    // One obstacle touches the line of the first side, so the triangulation has to
    // begin with the second side.
    const std::vector<Polygon> outlines{Box(0, 0, 100, 80), Box(0, 20, 10, 30), Box(40, 10, 60, 50),
                                        Box(70, 55, 75, 70)};
    const std::vector<Triangle> triangles = delaunay::create(outlines);
    double area = 0;
    for (const Triangle& triangle : triangles) {
        const double twice = vec_cross(vec_sub(triangle.vertexs[1], triangle.vertexs[0]),
                                       vec_sub(triangle.vertexs[2], triangle.vertexs[0]));
        EXPECT_LT(twice, 0) << "a triangle is counter-clockwise";
        area -= twice / 2;
    }
    EXPECT_NEAR(area, 100 * 80 - 10 * 10 - 20 * 40 - 5 * 15, 1e-6);
}

TEST(Delaunay, CornersOnOneCircleAreCutOnlyOnce) {
    for (int turn = 0; turn < 4; ++turn) {
        Polygon obstacle = Box(40, 40, 60, 60);
        std::rotate(obstacle.vertexs.begin(), obstacle.vertexs.begin() + turn, obstacle.vertexs.end());
        EXPECT_EQ(delaunay::create({Box(0, 0, 100, 100), obstacle}).size(), 8u) << turn;
    }
}

TEST(Delaunay, ACircleGoesThroughThreePoints) {
    const auto circle = delaunay::circumCircle({0, 0}, {4, 0}, {4, 2});
    EXPECT_TRUE(vec_equal(circle->center, {2, 1}));
    EXPECT_DOUBLE_EQ(circle->r, std::sqrt(5));
    EXPECT_FALSE(delaunay::circumCircle({0, 0}, {1, 0}, {2, 0}));
}
