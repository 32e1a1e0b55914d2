// A line that nobody has asked for waits for its turn on the screen.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

void FloatAfterPopups(const engine::Node& owner, const std::string& text);  // unless the owner has gone, too
// The words are asked for when their time has come: none, and nothing is told any more.
void FloatAfterPopups(const engine::Node& owner, std::function<std::string()> words);
