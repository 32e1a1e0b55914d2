#pragma once
#include <string>
#include <vector>

// Makes all lists ready (app/models/editor/gamecopy.h) and fills an empty work folder with examples of checks, so that there is
// something to work on. Tells what is wrong with lists that can't be read: their kinds' pages stay out of reach.
std::vector<std::string> MakeFirstLists();
