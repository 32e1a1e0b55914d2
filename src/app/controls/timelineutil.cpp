#include "app/controls/timelineutil.h"

#include "app/controls/listening.h"
#include "engine/timeline.h"

void PlayTimeline(ViewBase& view, const std::string& animation, std::function<void()> ended, int startFrame) {
    auto* timeline = view.getResourceNode() ? engine::Timeline::Of(*view.getResourceNode()) : nullptr;
    bool loops = !ended;
    if (timeline)
        timeline->Play(animation, loops, std::move(ended), startFrame);
    else if (ended)
        CallLater(SafeAckFunc(view, std::move(ended)));
}
