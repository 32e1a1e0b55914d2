#pragma once
#include <functional>
#include <vector>

#include "engine/node.h"

struct RowButton {
    const char* text;
    std::function<void()> clicked;
};
// Adds text buttons from left to right, and starts a new line when a button would exceed the row's width.
void AddButtonRow(engine::Node& page, engine::Vec2 lowerLeft, const std::vector<RowButton>& buttons);
