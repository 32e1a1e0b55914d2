// Rewards drawn into nodes that a screen gives.
#pragma once
#include "app/views/base/drawnodes.h"
#include "rules/economy/droptypes.h"

struct DropNodes {
    engine::Node* icon = nullptr;
    engine::Text *amount = nullptr, *name = nullptr;
    engine::Node* quality = nullptr;
    bool keepsAmount = false;         // else an amount of 1 is hidden
    engine::Widget* click = nullptr;  // takes the tap; else the icon's parent
    engine::Node* many = nullptr;     // shown above 1 only
};

// Drawn at once; a tap shows the tooltip.
void SetDrop(const Drop& drop, const DropNodes& nodes);
void SetNodeDrop(const Drop& drop, engine::Node& node);  // with an icon and an amount of its own
// One such node for each reward: in the middle of the container, or wrapped into rows from its origin.
void SetNodeDropAry(const DropList& drops, engine::Node& container, bool horizontal, float gap = 0);
float WrapNodeDropAry(const DropList& drops, engine::Node& container, float maximumWidth, float horizontalGap,
                      float verticalGap);  // gives the rows' height
// The same in the colour of ink on paper.
void SetNodeDropAryContainer(const DropList& drops, engine::Node& container, float maximumWidth,
                             float horizontalGap, float verticalGap);
