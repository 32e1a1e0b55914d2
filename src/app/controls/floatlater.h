// What nobody has asked for waits until the screen is free: rewards have it for themselves, and a story is heard to its end.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

void WhenFree(std::function<void()> show);
void FloatAfterPopups(const engine::Node& owner, const std::string& text);  // unless the owner has gone, too
// The words are asked for when their time has come: none, and nothing is told any more.
void FloatAfterPopups(const engine::Node& owner, std::function<std::string()> words);
