// The popups of the season's events that show scores.
#pragma once
#include <string>

#include "engine/node.h"

// Requests the scores and then opens the popup, whatever the reply is.
void OpenWithScores(const engine::Node& owner, const std::string& view);
