#pragma once
#include "engine/node.h"

// One page that shows every kind of node, every widget and every curve of motion, to look at after a change of the engine.
engine::NodePtr MakeGallery();
