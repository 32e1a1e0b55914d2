#pragma once

// Fills a new work folder with the game's own tables and examples of checks, so that there is something to
// work on. Lists that exist stay as they are.
void MakeFirstLists();
