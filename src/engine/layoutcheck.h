#pragma once
#include <string>
#include <vector>

namespace engine {

class Node;

// Finds faults that a player would notice at a glance, and returns one line for each. Faults are visible
// texts that leave their panel or the screen, overlap, are too small to read at arm's length, or aren't meant
// for players. Texts and buttons under the device's cutout are faults, too.
std::vector<std::string> LayoutFaults(const Node& root);
// Finds only visible texts that aren't meant for players: an unfilled "{1}", raw markup, "nil",
// the name of a missing text.
std::vector<std::string> TextFaults(const Node& root);

}  // namespace engine
