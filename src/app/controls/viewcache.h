// Subtrees shown through a picture of themselves.
#pragma once
#include "engine/canvas.h"

// The node as it looks now, in one picture that lies over its box; null when it shows nothing. Beside the hidden node it
// saves drawing all its parts. Build it anew after the node changed.
std::shared_ptr<engine::Image> BuildCacheTex(engine::Node& node);

// Moves the node into a canvas beside its siblings; null, and nothing moves, when it shows nothing.
std::shared_ptr<engine::Canvas> CacheView(engine::Node& node);
