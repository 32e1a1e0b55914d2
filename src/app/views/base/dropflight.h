// A reward flies from a point of the screen to its place on the bars. Kinds that have none show nothing.
#pragma once
#include "app/models/drop/droptypes.h"
#include "engine/node.h"

void FlyDrop(const Drop& drop, engine::Vec2 source);
