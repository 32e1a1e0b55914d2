#pragma once
#include "engine/node.h"

// Gives a window the size that its content needs. In a direction in which its layout has parts at fixed
// places, the size stays the same.
void ResizeWindow(engine::Node& window, engine::Size size);
