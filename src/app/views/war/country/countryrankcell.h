// The countries of the season side by side, the strongest first.
#pragma once
#include "engine/node.h"

void ShowCountryRanking(engine::Node& area, float cellWidth, const char* cellView);
