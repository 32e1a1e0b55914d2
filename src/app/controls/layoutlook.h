// What an artist says of a node by its property in the layout: "new" marks the newer of two looks, "cellW=120, cellH=96" sizes the
// cells of a list that fills the node.
#pragma once
#include "engine/node.h"

bool IsNewLook(const engine::Node& node);
engine::Size CellSize(const engine::Node& area, engine::Size plain, engine::Size newer);
// For an area to which the layout gives no size.
void GiveSize(engine::Node& area, engine::Size plain, engine::Size newer);
