#pragma once
#include "engine/node.h"

// Plays the light that accompanies a team's arrival or departure, once, above the node.
void PlayAppearEffect(engine::Node& node);
