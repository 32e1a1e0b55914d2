// Functions for showing rewards in a layout's nodes.
#pragma once
#include "app/views/base/drawnodes.h"
#include "rules/economy/droptypes.h"

struct DropNodes {
    engine::Node* icon = nullptr;
    engine::Text *amount = nullptr, *name = nullptr;
    engine::Node* quality = nullptr;
    bool keepsAmount = false;  // shows an amount of 1, too
    engine::Widget* click = nullptr;  // shows the tooltip when tapped; default: the icon's parent
    engine::Node* many = nullptr;  // visible for amounts above 1
};

// Shows a reward in the nodes of a layout. Loads the icon synchronously. A tap shows the reward's tooltip.
void SetDrop(const Drop& drop, const DropNodes& nodes);
void SetNodeDrop(const Drop& drop, engine::Node& node);  // adds an icon and an amount to the node
// Adds a node with an icon and an amount for each reward, in a row or a column around the container's origin.
void SetNodeDropAry(const DropList& drops, engine::Node& container, bool horizontal, float gap = 0);
// Adds a node with an icon and an amount for each reward, in rows that begin at the container's origin.
// Returns the height of all rows.
float WrapNodeDropAry(const DropList& drops, engine::Node& container, float maximumWidth, float horizontalGap,
                      float verticalGap);
// Like WrapNodeDropAry, with dark text for paper backgrounds.
void SetNodeDropAryContainer(const DropList& drops, engine::Node& container, float maximumWidth,
                             float horizontalGap, float verticalGap);
