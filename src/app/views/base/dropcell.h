// A cell for one reward in a popup: icon, quality, amount, name, and stars for equipment.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"

struct DropLook {
    bool showsQuality = true;
    bool keepsAmount = false;  // shows an amount of 1, too
    bool named = true;
    bool taken = false;
    bool missingStars = false;  // shows grey stars up to the piece's maximum
};
ViewPtr AddDropCell(engine::Node& parent, const char* layout = "ui/base/base_drop.csb");
void ShowDropCell(ViewBase& cell, const Drop& drop, const DropLook& look = {});

// Find a part of a reward slot, for which layouts use different names. Return null if the layout has no such
// part.
engine::NodePtr FindQualityNode(engine::Node& slot);
engine::NodePtr FindAmountBackground(engine::Node& slot);  // background of amounts above 1
void ShowDropStars(engine::Node& slot, const Drop& drop, bool missingToo = false);
