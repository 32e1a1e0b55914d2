// What stands on the screen, by its text or by the node above it.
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

// The first shown widget of that name below the node, as Game::Find takes it; null without any.
inline engine::Widget* WidgetIn(engine::Node& node, const std::string& name) {
    return dynamic_cast<engine::Widget*>(FindShown(node, name).get());
}

// The list that fills this node; a note for an empty one may lie below it.
inline ListView& ListIn(const engine::Node& holder) {
    return dynamic_cast<ListView&>(*holder.Children().back());
}
// A visible row of it, from 1.
inline engine::Node& RowIn(const engine::Node& holder, int number) {
    return *ListIn(holder).ViewAt(number - 1);
}

// The first shown widget that says just that; null without any.
inline engine::Widget* Saying(const engine::Node& node, const std::string& text) {
    for (const engine::NodePtr& child : node.Children()) {
        if (!child->IsVisible()) continue;
        if (engine::Widget* found = Saying(*child, text)) return found;
        auto* widget = dynamic_cast<engine::Widget*>(child.get());
        if (widget && widget->ScriptText() == text) return widget;
    }
    return nullptr;
}
