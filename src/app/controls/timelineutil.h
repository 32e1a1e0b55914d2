#pragma once
#include <functional>
#include <string>

#include "packages/mvc/viewbase.h"

// Plays the animations of a view's layout: looped, or once when `ended` is given. A newer play forgets the former one's end.
// `startFrame` counts from the animation's first frame, or back from its last one when negative. A missing animation ends at
// once. `layout` names a file whose animations are played instead, on nodes of the same names.
void PlayTimeline(ViewBase& view, const std::string& animation, std::function<void()> ended = nullptr,
                  int startFrame = 0, const std::string& layout = {});
