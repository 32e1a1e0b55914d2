// Collects the places that a finger could tap, from the back to the front.
#pragma once
#include "engine/widget.h"

inline void FindTaps(engine::Node& node, std::vector<engine::Vec2>& places) {
    if (!node.IsVisible()) return;
    auto* widget = dynamic_cast<engine::Widget*>(&node);
    const engine::Vec2 middle = node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
    if (widget && widget->IsTouchEnabled() && widget->IsTouchable(middle)) places.push_back(middle);
    for (const engine::NodePtr& child : std::vector(node.Children())) FindTaps(*child, places);
}
