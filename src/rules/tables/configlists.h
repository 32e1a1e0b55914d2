#pragma once
#include <initializer_list>

// Names tables that are lists, and folders of lists. Their rows are renumbered from 1, since a sheet that was
// split into several files keeps counting across them. Tables whose keys have a meaning, such as a level or a
// place, must not be listed here.
struct ConfigLists {
    ConfigLists(std::initializer_list<const char*> names);
};
