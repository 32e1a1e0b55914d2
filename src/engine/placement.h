#pragma once
#include <optional>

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

    void Apply(Node& node, const Node& parent) const;
};

// Hung on the root of a screen: what stands at its left or right edge keeps away from a cut-out; only what reaches from edge to
// edge lies below it. A plain node that does so hands this on to its children.
struct SafeEdges {
    float inset = 0;
};

}  // namespace engine
