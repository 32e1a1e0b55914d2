// Presents new types of soldiers, one after another.
#pragma once
#include "script/value.h"

script::Value TriggerNewSoldier();  // the view that presents a new type, or nil

inline int openSoldierTab = 0;  // the last tab of the soldier list; 0: none yet
