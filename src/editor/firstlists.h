#pragma once

// Fills the lists of a new work folder with the game's own tables, so that there is something to work on.
// Lists that exist stay as they are.
void MakeFirstLists();
