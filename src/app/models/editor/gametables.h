#pragma once
#include "app/models/editor/templatelist.h"

// The files of the kind's numbered tables that the program finds: "1.lua". An empty one says that the table was deleted.
std::vector<std::string> GameTables(const TemplateKind& kind);

// Puts the game's own tables of the list's kind into the list, in the order of their numbers.
void TakeGameTables(TemplateList& list);
