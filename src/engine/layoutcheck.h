#pragma once
#include <string>
#include <vector>

namespace engine {

class Node;

// What a player would find wrong at a glance: shown texts that leave their panel or the screen, and texts that lie on each
// other. One line each.
std::vector<std::string> LayoutFaults(const Node& root);

}  // namespace engine
