#pragma once
#include "engine/node.h"

namespace engine {

bool LacksButton(const Node& layout);  // one that code has given a tap (standin.h)

}  // namespace engine
