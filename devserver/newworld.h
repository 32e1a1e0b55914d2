// Replaces a world with a new one.
#pragma once
#include <string>

namespace dev {

// Replaces the world in the file `world` with a new one. Players get back in the new world what they had
// bought in the old one. The old world stays in place until the new one is complete. If it had players, it is
// copied to the file `earlier`. A file that doesn't contain a world is renamed.
void ReplaceWorld(const std::string& world, const std::string& earlier);

}  // namespace dev
