// What rises from a place and fades, like the gains of a fight.
#pragma once
#include "engine/node.h"

// Floats the node up from its position inside the parent and removes it; earlier ones from there make room of its height.
void FloatView(engine::Node& parent, const engine::NodePtr& node, float height);
