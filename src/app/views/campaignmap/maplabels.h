// Labels on the war map. They keep their size on the screen when the map is zoomed out, so they would
// overlap. HideOverlappingLabels hides names first and events last.
#pragma once
#include <vector>

#include "base/geometry.h"

enum class LabelLevel { None, Events, Countdowns, States, All };

class LabelOwner {
  public:
    virtual ~LabelOwner() = default;
    // Shows the labels up to the level `most`, hides the others, and returns the screen area that the labels
    // cover.
    virtual base::Rect ShowLabels(LabelLevel most) = 0;
};

// Hides labels that overlap. The place that comes first in the list keeps its label.
void HideOverlappingLabels(const std::vector<LabelOwner*>& places);
