// Nodes of a screen that are filled; each may be left out.
#pragma once
#include "engine/text.h"

struct AmountNodes {
    engine::Node* icon = nullptr;
    engine::Text *value = nullptr, *name = nullptr;
};

struct ItemNodes {
    engine::Node* icon = nullptr;
    engine::Text *amount = nullptr, *name = nullptr;
    engine::Node* quality = nullptr;  // takes the quality's colour
};
