// What "bag.uibagget" tells that the player got.
#pragma once
#include "packages/mvc/viewargs.h"
#include "rules/economy/droptypes.h"

struct Gains {
    DropList drops;
    script::Value title = {};
    bool flies = false;  // to the bars at the end
    bool showsQuality = true;
    script::Function onClick = {};  // gets the slot of a tapped one
    bool largeRows = false;

    operator ViewArgs() const {
        return {ToValue(drops), title, flies, showsQuality, onClick, largeRows ? 2 : 1};
    }
};
