// Presents new types of soldiers, one after another.
#pragma once
#include "rules/records/perplayer.h"
#include "script/value.h"

script::Value TriggerNewSoldier();  // the view that presents a new type, or nil

inline const PerPlayer<int> openSoldierTab;  // the last tab of the soldier list; 0: none yet
