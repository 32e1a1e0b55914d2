#pragma once
#include "engine/node.h"

// The box of a node and all below it, hidden or not, in the parent's units around the node's position.
engine::Rect MeasuredBox(const engine::Node& node);
// What the node and all that shows below it cover, in the parent's units, however large that is drawn just now.
engine::Size CoveredSize(const engine::Node& node);
// A layout's own size, or that of what it holds where its root has none.
engine::Size LayoutSize(const engine::Node& root);
