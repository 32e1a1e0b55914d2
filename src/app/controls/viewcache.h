// Shows subtrees as a single picture.
#pragma once
#include "engine/canvas.h"

// The node as it looks now, in one picture at the same place; null if it shows nothing. Shown instead of the
// node, it saves drawing all its parts. Create it again after the node has changed.
std::shared_ptr<engine::Image> BuildCacheTex(engine::Node& node);

// Moves the node into a canvas beside its siblings. If it shows nothing, it isn't moved and the result is
// null.
std::shared_ptr<engine::Canvas> CacheView(engine::Node& node);
