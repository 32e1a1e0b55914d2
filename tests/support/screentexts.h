// Finds texts and widgets on the screen.
#pragma once
#include "app/models/guide/guideplaces.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/widget.h"

inline bool TellsIn(const engine::Node& node, const std::string& text) {
    auto* widget = dynamic_cast<const engine::Widget*>(&node);
    return (widget && widget->ScriptText().find(text) != std::string::npos) ||
           std::ranges::any_of(node.Children(),
                               [&](const engine::NodePtr& child) { return TellsIn(*child, text); });
}
inline bool Tells(const std::string& text) { return TellsIn(*engine::TheEngine().RunningScene(), text); }

// Returns the first visible widget of that name below the node, as Game::Find does, or null.
inline engine::Widget* WidgetIn(engine::Node& node, const std::string& name) {
    return dynamic_cast<engine::Widget*>(FindShown(node, name).get());
}

// The list in this node is its last child. There may be a note for an empty list below it.
inline ListView& ListIn(const engine::Node& holder) {
    return dynamic_cast<ListView&>(*holder.Children().back());
}
// Returns a visible row of that list, counted from 1.
inline engine::Node& RowIn(const engine::Node& holder, int number) {
    return *ListIn(holder).ViewAt(number - 1);
}

// Returns the first visible widget with exactly this text, or null.
inline engine::Widget* Saying(const engine::Node& node, const std::string& text) {
    for (const engine::NodePtr& child : node.Children()) {
        if (!child->IsVisible()) continue;
        if (engine::Widget* found = Saying(*child, text)) return found;
        auto* widget = dynamic_cast<engine::Widget*>(child.get());
        if (widget && widget->ScriptText() == text) return widget;
    }
    return nullptr;
}
