// One of several nodes at a time.
#pragma once
#include <functional>
#include <vector>

#include "engine/node.h"

struct Alternative {
    engine::NodePtr node;
    std::function<bool()> hasSomething;
};
// Every 2.6 s the next one that has something to say.
void CompAutoSwitch(engine::Node& node, std::vector<Alternative> alternatives);
