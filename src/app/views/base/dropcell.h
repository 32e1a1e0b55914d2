// One reward as popups show it: icon, quality, amount, name, and the stars of equipment.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"

struct DropLook {
    bool showsQuality = true;
    bool keepsAmount = false;  // else an amount of 1 is hidden
    bool named = true;
    bool taken = false;
    bool missingStars = false;  // grey ones for the stars that such a piece may still get
};
ViewPtr AddDropCell(engine::Node& parent, const char* layout = "ui/base/base_drop.csb");
void ShowDropCell(ViewBase& cell, const Drop& drop, const DropLook& look = {});

// Parts of a slot for a reward that layouts name in several ways, or leave out.
engine::NodePtr QualityOf(engine::Node& slot);
engine::NodePtr AmountGroundOf(engine::Node& slot);  // for amounts above 1
void ShowStarsOf(engine::Node& slot, const Drop& drop, bool missingToo = false);
