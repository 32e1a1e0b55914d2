#pragma once
#include <string>
#include <vector>

// Loads the editor's list of each kind of template. If the working folder is empty, the lists begin with the
// game's tables (app/models/editor/gamecopy.h), and example files for the simulator are copied into the
// folder. Returns the errors of lists that can't be read; their pages aren't available.
std::vector<std::string> MakeFirstLists();
