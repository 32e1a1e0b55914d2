// A success that is told once the popups have gone: rewards have the screen for themselves first.
#pragma once
#include <string>

#include "engine/node.h"

void FloatAfterPopups(const engine::Node& owner, const std::string& text);  // unless the owner has gone, too
