// A layout's nodes for an amount or an item. Each may be null.
#pragma once
#include "engine/text.h"

struct AmountNodes {
    engine::Node* icon = nullptr;
    engine::Text *value = nullptr, *name = nullptr;
};

struct ItemNodes {
    engine::Node* icon = nullptr;
    engine::Text *amount = nullptr, *name = nullptr;
    engine::Node* quality = nullptr;  // gets the colour of the quality
};
