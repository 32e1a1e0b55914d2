// Arguments of the tooltip "hint.hintsoldier".
#pragma once
#include "packages/mvc/viewargs.h"

struct SoldierHint {
    // Fields: tmplId, level and, optionally, star. By default, it is the star of the player's own soldiers of
    // this type.
    script::Value soldier;
    bool isOthers = false;  // ignores the bonuses of the player's own buildings and offers no training
    bool offersTraining = true;  // shows a button for the training
    bool canRise = false;  // the button leads to the upgrade instead of the training
    script::Value hero = {};  // hero that leads the soldiers; the tooltip shows whether they match

    operator ViewArgs() const { return {soldier, isOthers, offersTraining, canRise ? 1 : 0, hero}; }
};
