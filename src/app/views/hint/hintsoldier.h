// What the tooltip "hint.hintsoldier" tells of some soldiers.
#pragma once
#include "packages/mvc/viewargs.h"

struct SoldierHint {
    script::Value soldier;       // tmplId and level; without a star that of the player's own type counts
    bool isOthers = false;       // nothing that the player's own buildings add, and no training
    bool offersTraining = true;  // by a button,
    bool canRise = false;        // which leads to a higher level instead
    script::Value hero = {};     // whom they serve: does he suit them?

    operator ViewArgs() const { return {soldier, isOthers, offersTraining, canRise ? 1 : 0, hero}; }
};
