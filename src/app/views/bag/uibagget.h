// Arguments of "bag.uibagget", the popup with received rewards.
#pragma once
#include "packages/mvc/viewargs.h"
#include "rules/economy/droptypes.h"

struct Gains {
    DropList drops;
    script::Value title = {};
    bool flies = false;  // rewards fly to the currency bars at the end
    bool showsQuality = true;
    script::Function onClick = {};  // gets the tapped reward's quality frame
    bool largeRows = false;

    operator ViewArgs() const {
        return {ToValue(drops), title, flies, showsQuality, onClick, largeRows ? 2 : 1};
    }
};
