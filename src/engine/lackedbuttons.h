#pragma once
#include "engine/node.h"

namespace engine {

class Widget;

bool IsCloseButton(const Node& button);  // whether the button closes a screen, judged by its name
// Whether the layout lacks a button for which code has set a click handler (standin.h).
bool HasMissingButton(const Node& layout);
// The node that a layout has in the place of this stand-in; null for all other nodes.
NodePtr LayoutNodeFor(const Node& standIn);

// Attached to a panel or a picture that a layout has in a button's place: its touches go
// to the button's stand-in.
struct TapRedirection {
    std::weak_ptr<Widget> button;
};

}  // namespace engine
