// The popups of the season's events that show scores.
#pragma once
#include <string>

#include "engine/node.h"

// Once the server has sent the scores: whatever it answers, the popup opens.
void OpenWithScores(const engine::Node& owner, const std::string& view);
