// What systems offer in different ways, apart from the window and its device (src/engine). A port fills it: docs/phones.md.
#pragma once
#include <filesystem>

namespace base {

std::filesystem::path ProgramFolder();
// Where an installed game has its files, as plain ones.
std::filesystem::path PackagedFolder();

// Addresses of the running functions, the caller's first. Returns how many there are.
int TakeStack(void** frames, int most);

}  // namespace base
