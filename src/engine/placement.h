#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "base/geometry.h"

namespace engine {

class Node;

// A length: units plus a share of the parent's length.
struct Length {
    float units = 0, share = 0;  // share from 0 to 1
    float ResolveFor(float parent) const { return units + share * parent; }
};

// The place of a node's box in its parent, by its edges or by its middle. Two opposite edges stretch the
// node. In a direction for which nothing is given, the node keeps its place.
struct Placement {
    std::optional<Length> left, right, top, bottom;  // from the parent's edges inwards
    std::optional<Length> centerX, centerY;          // from the parent's middle
    std::optional<Length> width, height;
    bool PlacesX() const { return left || right || centerX; }
    bool SpansWidth(base::Size parent) const;  // spans the parent from the left to the right edge

    void Apply(Node& node, const Node& parent) const;
};

// Attached to the root of a screen: nodes at its left or right edge keep clear of the device's cutout.
// Only nodes that span the whole width reach under it. If such a node is a plain Node, its children keep
// clear of the cutout, too.
struct SafeEdges {
    float inset = 0;
};

enum class ScreenEdge { Left, Right };
// Moves parts that SafeEdges doesn't reach away from the cutout. These are parts that are placed by x
// and y, and parts inside a node whose children SafeEdges doesn't move. Parts in a Row or a Column
// are moved together with it.
void MoveOutOfCutout(const std::vector<std::shared_ptr<Node>>& parts, ScreenEdge edge);

// Scales up a background in the middle of the screen whenever it is too small to cover the screen.
void GrowToScreen(Node& ground);

}  // namespace engine
