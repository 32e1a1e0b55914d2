// Floating messages that aren't a reaction to the player. They wait until it is their turn on the screen.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

// Not shown once the owner was cleaned up.
void FloatAfterPopups(const engine::Node& owner, const std::string& text);
// `words` is called just before the message is shown. If it returns an empty text, nothing is shown.
void FloatAfterPopups(const engine::Node& owner, std::function<std::string()> words);
