// Subtrees shown through a picture of themselves.
#pragma once
#include "engine/image.h"

// The node as it looks now, in one picture that lies over its box; null when it shows nothing. Beside the hidden node it
// saves drawing all its parts. Build it anew after the node changed.
std::shared_ptr<engine::Image> BuildCacheTex(engine::Node& node);
