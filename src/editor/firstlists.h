#pragma once
#include <string>
#include <vector>

// Prepares all lists (app/models/editor/gamecopy.h), and copies example checks into an empty working folder
// as a starting point. Returns the errors of lists that can't be read; their pages aren't available.
std::vector<std::string> MakeFirstLists();
