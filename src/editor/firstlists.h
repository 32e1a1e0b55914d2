#pragma once

// Fills a new work folder with the game's own tables and examples of checks, so that there is something to work on. Where the
// editor works on the game's sources, every start takes the game's tables anew, but for those that were edited; elsewhere lists
// that exist stay as they are.
void MakeFirstLists();
