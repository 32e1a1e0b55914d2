#pragma once
#include "engine/node.h"

namespace engine {

bool IsWayOut(const Node& button);  // by its name: it closes a screen
bool LacksButton(const Node& layout);  // one that code has given a tap (standin.h)
NodePtr InPlaceOf(const Node& standIn);  // what the player sees there; null for all other nodes

}  // namespace engine
