// Dotted lines on the war map for armies' routes and raid roads.
#pragma once
#include "engine/node.h"

// Dots along the node's x axis.
class DottedLine : public engine::Node {
  public:
    void SetLength(float length, engine::Color color = {});
};

// A dotted line between two points in coordinates of its parent.
class LinePrint final : public DottedLine {
  public:
    void Update(engine::Vec2 from, engine::Vec2 to);
};

float AngleOf(engine::Vec2 way);  // clockwise rotation of a node whose x axis follows `way`
