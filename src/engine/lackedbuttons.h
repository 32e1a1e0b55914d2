#pragma once
#include "engine/node.h"

namespace engine {

class Widget;

bool IsCloseButton(const Node& button);  // whether the button closes a screen, judged by its name
bool HasMissingButton(const Node& layout);  // whether the layout lacks a button for which code has set a click handler (standin.h)
NodePtr LayoutNodeFor(const Node& standIn);  // the node that a layout has in the place of this stand-in; null for all other nodes

// Attached to a panel or a picture that a layout has in a button's place: its touches go to the button's stand-in.
struct TapRedirection {
    std::weak_ptr<Widget> button;
};

}  // namespace engine
