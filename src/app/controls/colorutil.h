// Two other looks for a node and its current descendants: grey (not available) and highlighted (pressed,
// flashing).
#pragma once
#include <optional>

#include "engine/node.h"

// Makes a node grey or normal. After a call with `sticky` true, the node stays grey until a call with
// `sticky` false, whatever `gray` is in between.
void GrayNode(engine::Node& node, bool gray, bool recurse = true, std::optional<bool> sticky = {});
bool IsGray(const engine::Node& node);
void SetNodeOverlay(engine::Node& node, bool on, bool recurse = true);
void ReapplyColorState(engine::Node& node);  // applies the look again after the node got another picture
