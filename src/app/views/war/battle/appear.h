#pragma once
#include "engine/node.h"

// The light in which a team comes or goes, once, over the node.
void ShowAppearing(engine::Node& node);
