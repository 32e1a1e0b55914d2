// Finds texts and widgets on the screen.
#pragma once
#include "app/models/guide/guideplaces.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/widget.h"

inline bool ShowsTextIn(const engine::Node& node, const std::string& text) {
    auto* widget = dynamic_cast<const engine::Widget*>(&node);
    return (widget && widget->ScriptText().find(text) != std::string::npos) ||
           std::ranges::any_of(node.Children(),
                               [&](const engine::NodePtr& child) { return ShowsTextIn(*child, text); });
}
inline bool ShowsText(const std::string& text) {
    return ShowsTextIn(*engine::TheEngine().RunningScene(), text);
}

// Returns the first visible widget of that name below the node, as Game::Find does, or null.
inline engine::Widget* FindWidgetIn(engine::Node& node, const std::string& name) {
    return dynamic_cast<engine::Widget*>(FindVisibleNode(node, name).get());
}

// Returns the list in this node, which is the node's last child. The text for an empty list may lie below it.
inline ListView& FindListIn(const engine::Node& holder) {
    return dynamic_cast<ListView&>(*holder.Children().back());
}
// Returns a visible row of the list in this node. `number` counts from 1.
inline engine::Node& FindRowIn(const engine::Node& holder, int number) {
    return *FindListIn(holder).ViewAt(number - 1);
}

// Returns the first visible widget with exactly this text, or null.
inline engine::Widget* FindWidgetByText(const engine::Node& node, const std::string& text) {
    for (const engine::NodePtr& child : node.Children()) {
        if (!child->IsVisible()) continue;
        if (engine::Widget* found = FindWidgetByText(*child, text)) return found;
        auto* widget = dynamic_cast<engine::Widget*>(child.get());
        if (widget && widget->ScriptText() == text) return widget;
    }
    return nullptr;
}
