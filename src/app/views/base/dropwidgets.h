// Functions for showing rewards in a layout's nodes.
#pragma once
#include "app/views/base/drawnodes.h"
#include "rules/economy/droptypes.h"

struct DropNodes {
    engine::Node* icon = nullptr;
    engine::Text *amount = nullptr, *name = nullptr;
    engine::Node* quality = nullptr;
    bool keepsAmount = false;  // otherwise an amount of 1 is hidden
    engine::Widget* click = nullptr;  // shows the tooltip when tapped; default: the icon's parent
    engine::Node* many = nullptr;  // visible for amounts above 1
};

// Loads the icon synchronously. A tap shows the reward's tooltip.
void SetDrop(const Drop& drop, const DropNodes& nodes);
void SetNodeDrop(const Drop& drop, engine::Node& node);  // adds an icon and an amount to the node
// Adds such a node for each reward: centred in the container, or in rows from the container's origin.
void SetNodeDropAry(const DropList& drops, engine::Node& container, bool horizontal, float gap = 0);
float WrapNodeDropAry(const DropList& drops, engine::Node& container, float maximumWidth, float horizontalGap,
                      float verticalGap);  // returns the height of all rows
// The same with dark text, for paper backgrounds.
void SetNodeDropAryContainer(const DropList& drops, engine::Node& container, float maximumWidth,
                             float horizontalGap, float verticalGap);
