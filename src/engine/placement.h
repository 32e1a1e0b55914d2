#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "base/geometry.h"

namespace engine {

class Node;

// A length: units, or a share of the parent's.
struct Length {
    float units = 0, share = 0;  // share from 0 to 1
    float Of(float parent) const { return units + share * parent; }
};

// Where a node's box lies in its parent: by its edges or by its middle. Two opposite edges stretch it. What isn't given in
// one direction leaves the node alone there.
struct Placement {
    std::optional<Length> left, right, top, bottom;  // from the parent's edges inwards
    std::optional<Length> centerX, centerY;          // from the parent's middle
    std::optional<Length> width, height;
    bool PlacesX() const { return left || right || centerX; }
    bool IsGround(base::Size parent) const;  // from edge to edge

    void Apply(Node& node, const Node& parent) const;
};

// Hung on the root of a screen: what stands at its left or right edge keeps away from a cut-out; only what reaches from edge to
// edge lies below it. A plain node that does so hands this on to its children.
struct SafeEdges {
    float inset = 0;
};

// The same for parts that a layout has put elsewhere: by their places, or in something that doesn't hand this on. What a Row or a
// Column places goes with it.
enum class ScreenEdge { Left, Right };
void KeepFromCutout(const std::vector<std::shared_ptr<Node>>& parts, ScreenEdge edge);

// A ground in the screen's middle: as large as it is, and larger while it would leave strips.
void GrowToScreen(Node& ground);

}  // namespace engine
