// New types of soldiers are greeted one after the other.
#pragma once
#include "script/value.h"

script::Value TriggerNewSoldier();  // the view that greets a new type, or nil

inline int openSoldierTab = 0;  // the list's last tab; 0: none yet
