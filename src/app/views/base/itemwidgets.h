// Functions for showing items and forge rows in a layout's nodes.
#pragma once
#include "app/views/base/drawnodes.h"

// Shows an item or a piece of equipment by the id of its template.
void SetItemInfo(int64_t id, const std::string& amount, const ItemNodes& nodes);
// Shows an item or a piece of equipment by its template. The name gets the colour of the quality.
void SetPiece(const script::Value& row, engine::Node& icon, engine::Text& name, engine::Node& quality);
void SetForgeInfo(int64_t index, const ItemNodes& nodes);
