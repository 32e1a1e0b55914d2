// Two other looks of a node and all that lies in it now: grey (not available) and highlighted (pressed, flashing).
#pragma once
#include <optional>

#include "engine/node.h"

// `sticky` true keeps the node grey whatever is asked later, until it is given false.
void GrayNode(engine::Node& node, bool gray, bool recurse = true, std::optional<bool> sticky = {});
bool IsGray(const engine::Node& node);
void SetNodeOverlay(engine::Node& node, bool on, bool recurse = true);
void RenewLook(engine::Node& node);  // also for the picture that it has just been given
