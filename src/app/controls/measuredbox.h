#pragma once
#include "engine/node.h"

// The box of a node and all its descendants, hidden ones too, in the parent's units, relative to the node's
// position.
engine::Rect BoxWithDescendants(const engine::Node& node);
// The size that a node and its visible descendants cover, in the parent's units, whatever the current scale
// of the parents is.
engine::Size VisibleContentSize(const engine::Node& node);
// A layout's own size or, if its root has none, the size of its content.
engine::Size LayoutSize(const engine::Node& root);
