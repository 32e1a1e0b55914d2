#pragma once
#include <functional>
#include <vector>

#include "engine/node.h"

struct RowButton {
    const char* text;
    std::function<void()> clicked;
};
// Text buttons from the left, in a further line when one would stand beyond the row's width.
void AddButtonRow(engine::Node& page, engine::Vec2 lowerLeft, const std::vector<RowButton>& buttons);
