// Nodes that rise from a place and fade, like the gains of a fight.
#pragma once
#include "engine/node.h"

// Floats the node up from its position inside the parent and removes it. Earlier nodes from the same position
// move up by `height`.
void FloatView(engine::Node& parent, const engine::NodePtr& node, float height);
