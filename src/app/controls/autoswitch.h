// One of several nodes that are shown in turn.
#pragma once
#include <functional>
#include <vector>

#include "engine/node.h"

struct Alternative {
    engine::NodePtr node;
    std::function<bool()> hasSomething;
};
// Shows one of the nodes at a time. Every 2.6 s it switches to the next one for which `hasSomething` returns
// true.
void CompAutoSwitch(engine::Node& node, std::vector<Alternative> alternatives);
