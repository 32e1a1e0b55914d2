// Floating messages about something that the player hasn't just done. They wait for their turn on the screen.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

// Shows the text in its turn, unless the owner has been cleaned up by then.
void FloatAfterPopups(const engine::Node& owner, const std::string& text);
// Shows the text that `words` returns when it is the message's turn. If the text is empty, nothing is shown.
void FloatAfterPopups(const engine::Node& owner, std::function<std::string()> words);
