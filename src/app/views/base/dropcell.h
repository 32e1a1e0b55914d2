// A cell for one reward in a popup: icon, quality, amount, name, and stars for equipment.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"

struct DropLook {
    bool showsQuality = true;
    bool keepsAmount = false;  // otherwise an amount of 1 is hidden
    bool named = true;
    bool taken = false;
    bool missingStars = false;  // shows grey stars up to the piece's maximum
};
ViewPtr AddDropCell(engine::Node& parent, const char* layout = "ui/base/base_drop.csb");
void ShowDropCell(ViewBase& cell, const Drop& drop, const DropLook& look = {});

// Parts of a reward slot. Layouts use different names for them; null if the layout has none.
engine::NodePtr QualityOf(engine::Node& slot);
engine::NodePtr AmountGroundOf(engine::Node& slot);  // background of amounts above 1
void ShowStarsOf(engine::Node& slot, const Drop& drop, bool missingToo = false);
