#pragma once
#include <functional>
#include <string>

#include "packages/mvc/viewbase.h"

// Plays an animation of a view's layout: in a loop, or once if `ended` is given. Another call drops the
// previous one's `ended`. `startFrame` counts from the animation's first frame, or back from its last one if
// negative. A missing animation ends immediately. `layout` names a file whose animations are played instead,
// on nodes with the same names.
void PlayTimeline(ViewBase& view, const std::string& animation, std::function<void()> ended = nullptr,
                  int startFrame = 0, const std::string& layout = {});
