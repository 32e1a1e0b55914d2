// Stars of heroes and soldiers: shows the first stars of a layout's row, or a label with their number.
#pragma once
#include <algorithm>

#include "engine/grid.h"
#include "engine/text.h"

inline void ShowStars(engine::Node& row, double stars) {
    if (auto* text = dynamic_cast<engine::Text*>(&row))
        text->SetText(std::to_string(static_cast<int64_t>(stars)));
    double number = 0;
    for (const engine::NodePtr& star : row.Children()) star->SetVisible(++number <= stars);
    row.SetVisible(stars > 0);
}

// Shows the stars of a unit in the row above it, centred on the unit.
inline void ShowUnitStars(engine::Node& row, double stars) {
    ShowStars(row, stars);
    const auto& all = row.Children();
    if (dynamic_cast<engine::Grid*>(&row) || stars < 1 || all.empty()) return;
    const engine::NodePtr& last = all[std::min(all.size(), static_cast<size_t>(stars)) - 1];
    row.SetPosition(-(all.front()->Position().x + last->Position().x) / 2 * row.ScaleX(), row.Position().y);
}
