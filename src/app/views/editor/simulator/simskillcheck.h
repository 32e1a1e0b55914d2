#pragma once
#include "engine/node.h"

// The buttons that check skills and the balance of teams, from this place on to the right.
void AddSkillChecks(engine::Node& page, engine::Vec2 lowerLeft);
