#pragma once
#include "engine/node.h"

// Makes a window as large as what it shows needs. Where an artist has put something at a fixed place it stays as he has drawn it.
void SizeWindow(engine::Node& window, engine::Size size);
