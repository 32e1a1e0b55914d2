#include "engine/widgetat.h"

#include "engine/engine.h"
#include "engine/widget.h"

namespace engine {
namespace {

// Whether the node keeps a tap at this place from the nodes behind it.
bool TakesTap(Node& node, base::Vec2 place, std::shared_ptr<Widget>& found) {
    const auto* listeners = node.TouchListeners();
    if (!listeners) return false;
    auto* widget = dynamic_cast<Widget*>(&node);
    for (const auto& listener : *listeners) {
        if (!listener->enabled || !listener->began) continue;
        if (widget && widget->IsEnabled() && widget->IsTouchable(place)) found = widget->Self<Widget>();
        if (found || (!widget && listener->swallow)) return true;
    }
    return false;
}

// Searches the nodes from front to back.
bool FindWidget(Node& node, base::Vec2 place, std::shared_ptr<Widget>& found) {
    if (!node.IsVisible()) return false;
    const auto& children = node.Children();
    size_t i = children.size();
    for (; i > 0 && children[i - 1]->Z() >= 0; --i)
        if (FindWidget(*children[i - 1], place, found)) return true;
    if (TakesTap(node, place, found)) return true;
    for (; i > 0; --i)
        if (FindWidget(*children[i - 1], place, found)) return true;
    return false;
}

}  // namespace

std::shared_ptr<Widget> WidgetAt(base::Vec2 place) {
    std::shared_ptr<Widget> found;
    if (Node* scene = TheEngine().RunningScene()) FindWidget(*scene, place, found);
    return found;
}

}  // namespace engine
