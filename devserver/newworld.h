// A world begins afresh.
#pragma once
#include <string>

namespace dev {

// Whoever had bought something gets it back in the new one. The former world stands until the new one does, and stays in the earlier
// file when a player was there; a file that holds no world is put aside.
void BeginAfresh(const std::string& world, const std::string& earlier);

}  // namespace dev
