#pragma once
#include "app/models/editor/templatelist.h"

// Puts the game's own tables of the list's kind into the list, in the order of their numbers.
void TakeGameTables(TemplateList& list);
