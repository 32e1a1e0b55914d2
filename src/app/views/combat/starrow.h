// Stars of heroes and soldiers: the first ones of a layout's row show.
#pragma once
#include "engine/node.h"

inline void ShowStars(engine::Node& row, double stars) {
    double number = 0;
    for (const engine::NodePtr& star : row.Children()) star->SetVisible(++number <= stars);
    row.SetVisible(stars > 0);
}
