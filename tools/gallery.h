#pragma once
#include "engine/node.h"

// A page that shows every kind of node, every widget and every motion curve, for
// checking changes of the engine.
engine::NodePtr MakeGallery();
