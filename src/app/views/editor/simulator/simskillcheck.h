#pragma once
#include "engine/node.h"

// Adds the buttons that check skills and the balance of teams, from `lowerLeft` to the right.
void AddSkillChecks(engine::Node& page, engine::Vec2 lowerLeft);
