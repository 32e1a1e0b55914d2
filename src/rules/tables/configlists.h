#pragma once
#include <initializer_list>

// Tables that are lists, and folders of such: their rows count from 1, also where one sheet was cut into many files and goes on
// counting. Those whose keys say something, a level or a place, are no lists.
struct ConfigLists {
    ConfigLists(std::initializer_list<const char*> names);
};
