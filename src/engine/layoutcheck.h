#pragma once
#include <string>
#include <vector>

namespace engine {

class Node;

// What a player would find wrong at a glance: shown texts that leave their panel or the screen, that lie on each other, or
// that are too small to read at arm's length or are no texts; texts and buttons under the device's cut-out. One line each.
std::vector<std::string> LayoutFaults(const Node& root);
// Only the shown texts that are none: an unfilled "{1}", raw markup, "nil", the name of a missing text.
std::vector<std::string> TextFaults(const Node& root);

}  // namespace engine
