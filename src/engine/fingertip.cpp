#include "engine/fingertip.h"

#include <limits>

#include "engine/engine.h"
#include "engine/touch.h"
#include "engine/widget.h"

namespace engine {
namespace {

float DistanceToBox(Vec2 place, const Rect& box) {
    return place.Distance({std::clamp(place.x, box.x, box.Right()), std::clamp(place.y, box.y, box.Top())});
}

// Searches the nodes from front to back, in the order in which touches are delivered.
struct ButtonSearch {
    const Vec2 place;
    const float size;
    std::optional<Rect> nearest;
    float distance = std::numeric_limits<float>::max();

    // Returns false when the touch can't be meant for anything behind the node.
    bool SearchTree(const Node& node) {
        if (!node.IsVisible()) return true;
        const auto& children = node.Children();
        size_t i = children.size();
        for (; i > 0 && children[i - 1]->Z() >= 0; --i)
            if (!SearchTree(*children[i - 1])) return false;
        if (!CheckNode(node)) return false;
        for (; i > 0; --i)
            if (!SearchTree(*children[i - 1])) return false;
        return true;
    }

    bool CheckNode(const Node& node) {
        if (const auto* listeners = node.TouchListeners())
            for (const auto& listener : *listeners)
                if (listener->enabled && listener->began &&
                    listener->dragPolicy == TouchListener::DragPolicy::Stops)
                    return false;
        const auto* widget = dynamic_cast<const Widget*>(&node);
        if (!widget || !widget->IsTouchEnabled() || !widget->IsEnabled()) return true;
        if (widget->IsTouchable(place)) {
            const Rect box = Box(*widget);
            // This widget is the background of the small button.
            const bool liesBeneath = nearest && box.Union(*nearest) == box;
            if (!liesBeneath) nearest.reset();
            return false;
        }
        const Rect box = Box(*widget);
        const float far = DistanceToBox(place, box), x = std::max(0.f, size - box.width) / 2,
                    y = std::max(0.f, size - box.height) / 2;
        const Vec2 middle{box.x + box.width / 2, box.y + box.height / 2};
        if (far >= distance || !widget->IsTouchable(middle)) return true;
        distance = far;  // a large widget counts, too: when it is closer, no small one gets the touch
        const bool isMet = Rect{box.x - x, box.y - y, box.width + 2 * x, box.height + 2 * y}.Contains(place);
        nearest = isMet ? std::optional(box) : std::nullopt;
        return true;
    }

    static Rect Box(const Node& node) {
        return node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
    }
};

}  // namespace

Vec2 SnapToButton(Vec2 place, float size) {
    Node* scene = TheEngine().RunningScene();
    if (!scene || size <= 0) return place;
    ButtonSearch search{place, size, {}};
    search.SearchTree(*scene);
    if (!search.nearest) return place;
    // Returns a place far enough inside the button that the finger may slip a little before it is lifted.
    const Rect& box = *search.nearest;
    const float x = std::min(box.width / 2, size / 4), y = std::min(box.height / 2, size / 4);
    return {std::clamp(place.x, box.x + x, box.Right() - x), std::clamp(place.y, box.y + y, box.Top() - y)};
}

}  // namespace engine
