#pragma once
#include <initializer_list>

// Names tables that are lists, and folders of lists. The rows of each file are renumbered from 1. This is
// needed if a sheet was split into several files, because the numbers then continue from one file to the
// next. Tables whose keys have a meaning, such as a level or a place, must not be listed here.
struct ConfigLists {
    ConfigLists(std::initializer_list<const char*> names);
};
