// Functions for showing prices in a layout's nodes.
#pragma once
#include <optional>

#include "app/views/base/drawnodes.h"
#include "packages/mvc/scope.h"
#include "rules/economy/cost.h"

struct CostLook {
    bool checksColour = true;  // red when the player can't pay, otherwise white
    bool greenWhenPayable = false;  // instead of white
    bool noHint = false;
    bool showsOwned = false;  // for items, also shows the owned amount
};

// Shows a price in a layout that has separate nodes for the icon, the amount and so on.
void SetCostComp(const ItemNodes& nodes, const Cost& cost, bool checksColour = true);
struct PricePlace : Scope {  // one entry of a layout's list of prices
    Member<engine::Node> ndType{*this, "ndType"};
    Member<engine::Text> lbVal{*this, "lbVal"};
    void Show(const Cost& cost, bool checksColour = true) const {
        SetCostComp({.icon = &*ndType, .amount = &*lbVal}, cost, checksColour);
    }
};
// Shows a price in a layout that has a single node for it: adds an icon, a text and a tooltip, which begin at
// the node's origin and are 42 high. Returns their size, or nullopt for a cost type that can't be shown. The
// next call for the same node replaces them.
std::optional<engine::Size> SetCost(engine::Node& node, const Cost& cost, const CostLook& look = {});
// Shows a price in an icon and a text that a script in the game data has created.
std::optional<engine::Size> SetCost(engine::Node& icon, engine::Text& value, const Cost& cost,
                                    bool checksColour);
// Greys the button while the player can't pay, or always with `isGray`. Updated when the player's funds
// change, like the colours of the prices above.
void GrayUnlessPayable(engine::Node& button, const CostList& costs, bool isGray = false);
// Adds an area that shows the price's tooltip when tapped. Works only for plain nodes.
void AddCostHint(engine::Node& node, const Cost& cost, engine::Size size, float x = 0,
                 bool choosesSide = false);
