// Dotted lines on the war map: an army's way, and the roads of raids.
#pragma once
#include "engine/node.h"

// Dots side by side along the node's x axis, centred on it.
class DottedLine : public engine::Node {
  public:
    void SetLength(float length, engine::Color color = {});
};

// The same between two places of its parent.
class LinePrint final : public DottedLine {
  public:
    void Update(engine::Vec2 from, engine::Vec2 to);
};

float AngleOf(engine::Vec2 way);  // clockwise, of a node whose x axis follows the way
