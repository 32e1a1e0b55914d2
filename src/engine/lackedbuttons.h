#pragma once
#include "engine/node.h"

namespace engine {

class Widget;

bool IsWayOut(const Node& button);  // by its name: it closes a screen
bool LacksButton(const Node& layout);  // one that code has given a tap (standin.h)
NodePtr InPlaceOf(const Node& standIn);  // what the player sees there; null for all other nodes

// Attached to a panel or a picture that a layout has in a button's place: touches there are the button's.
struct TouchesOf {
    std::weak_ptr<Widget> button;
};

}  // namespace engine
