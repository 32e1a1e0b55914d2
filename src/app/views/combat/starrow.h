// Stars of heroes and soldiers: the first ones of a layout's row show, a label counts them.
#pragma once
#include "engine/text.h"

inline void ShowStars(engine::Node& row, double stars) {
    if (auto* text = dynamic_cast<engine::Text*>(&row))
        text->SetText(std::to_string(static_cast<int64_t>(stars)));
    double number = 0;
    for (const engine::NodePtr& star : row.Children()) star->SetVisible(++number <= stars);
    row.SetVisible(stars > 0);
}
