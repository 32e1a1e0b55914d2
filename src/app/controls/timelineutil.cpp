#include "app/controls/timelineutil.h"

#include "app/controls/listening.h"
#include "engine/layout.h"
#include "engine/timeline.h"

using engine::NodePtr;
using engine::Timeline;

namespace {

Timeline& TimelineOf(engine::Node& root, const std::string& layout) {
    if (layout.empty()) return Timeline::Of(root);
    if (const NodePtr known = root.ChildByName(layout)) return dynamic_cast<Timeline&>(*known);
    const NodePtr other = engine::LoadLayout(layout);
    Timeline& timeline = Timeline::Of(*other);
    timeline.SetName(layout);  // the requested name, even if the language has a file of its own
    timeline.Reparent(root, 0);
    return timeline;
}

}  // namespace

void PlayTimeline(ViewBase& view, const std::string& animation, std::function<void()> ended, int startFrame,
                  const std::string& layout) {
    const bool loops = !ended;
    if (engine::Node* root = view.getResourceNode())
        TimelineOf(*root, layout).Play(animation, loops, std::move(ended), startFrame);
    else if (ended)
        CallLater(view.WeakCallback(std::move(ended)));
}
