// Items and forge rows drawn into nodes that a screen gives.
#pragma once
#include "app/views/base/drawnodes.h"

void SetItemInfo(int64_t id, const std::string& amount, const ItemNodes& nodes);  // or equipment
// By its row, with the name in the quality's colour.
void SetPiece(const script::Value& row, engine::Node& icon, engine::Text& name, engine::Node& quality);
void SetForgeInfo(int64_t index, const ItemNodes& nodes);
