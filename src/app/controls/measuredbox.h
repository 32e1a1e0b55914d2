#pragma once
#include "engine/node.h"

// The box of a node and all below it, hidden or not, in the parent's units around the node's position.
engine::Rect MeasuredBox(const engine::Node& node);
