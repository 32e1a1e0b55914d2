// The popups of the season's events that show scores.
#pragma once
#include <string>

#include "engine/node.h"

// The popup also opens if the server refuses the request.
void RequestScoresAndOpen(const engine::Node& owner, const std::string& view);
