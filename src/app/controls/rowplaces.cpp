#include "app/controls/rowplaces.h"

#include "app/controls/measuredbox.h"
#include "engine/grid.h"

using engine::Node;
using engine::Rect;
using engine::Vec2;

namespace {

struct LayoutPlace {
    std::optional<Vec2> place;
};

Vec2 PlaceInLayout(Node& node) {
    auto& place = node.Attach<LayoutPlace>().place;
    if (!place) place = node.Position();
    return *place;
}

RowNodes Shown(const RowNodes& nodes) {
    RowNodes shown;
    for (Node* node : nodes)
        if (node->IsVisible() && node->Parent() && !dynamic_cast<engine::Grid*>(node->Parent()))
            shown.push_back(node);
    return shown;
}

}  // namespace

void CenterWithParent(const RowNodes& nodes) {
    const RowNodes shown = Shown(nodes);
    if (shown.empty()) return;
    float total = 0;
    for (const Node* node : shown) total += MeasuredBox(*node).width;
    float x = shown.back()->Parent()->GetSize().width / 2 - total / 2;
    for (Node* node : shown) {
        const Rect box = MeasuredBox(*node);
        node->SetPosition(x - box.x, node->Position().y);
        x += box.width;
    }
}

void CenterShown(const RowNodes& nodes, float middle, std::optional<float> apart) {
    if (!apart && nodes.size() > 1) apart = PlaceInLayout(*nodes[1]).x - PlaceInLayout(*nodes[0]).x;
    const RowNodes shown = Shown(nodes);
    float x = middle - apart.value_or(0) * static_cast<float>(shown.size() - 1) / 2;
    for (Node* node : shown) {
        node->SetPosition(x, node->Position().y);
        x += apart.value_or(0);
    }
}

void CloseUp(const RowNodes& nodes) {
    std::vector<Vec2> places;
    for (Node* node : nodes) places.push_back(PlaceInLayout(*node));
    size_t next = 0;
    for (Node* node : Shown(nodes)) node->SetPosition(places[next++]);
}
