// Functions for showing items and forge rows in a layout's nodes.
#pragma once
#include "app/views/base/drawnodes.h"

// An item or equipment template.
void SetItemInfo(int64_t id, const std::string& amount, const ItemNodes& nodes);
// Takes the template's row. The name gets the colour of the quality.
void SetPiece(const script::Value& row, engine::Node& icon, engine::Text& name, engine::Node& quality);
void SetForgeInfo(int64_t index, const ItemNodes& nodes);
