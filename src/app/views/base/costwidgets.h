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

// For layouts with separate nodes for the icon, the amount and so on.
void SetCostComp(const ItemNodes& nodes, const Cost& cost, bool checksColour = true);
struct PricePlace : Scope {  // for layouts with a list of prices
    Member<engine::Node> ndType{*this, "ndType"};
    Member<engine::Text> lbVal{*this, "lbVal"};
    void Show(const Cost& cost, bool checksColour = true) const {
        SetCostComp({.icon = &*ndType, .amount = &*lbVal}, cost, checksColour);
    }
};
// For layouts with a single node: adds an icon, a text and a tooltip, 42 high, starting
// at the node's origin. Returns their size, or nullopt for a cost type that can't be
// shown. The next call on the same node replaces them.
std::optional<engine::Size> SetCost(engine::Node& node, const Cost& cost, const CostLook& look = {});
// The same for an icon and a text that a script in the game data has created.
std::optional<engine::Size> SetCost(engine::Node& icon, engine::Text& value, const Cost& cost,
                                    bool checksColour);
// Greys the button while the player can't pay, or always with `isGray`. Updated when the player's funds
// change, like the colours of the prices above.
void GrayUnlessPayable(engine::Node& button, const CostList& costs, bool isGray = false);
// Adds an area that shows the price's tooltip when tapped. Works only for plain nodes.
void AddCostHint(engine::Node& node, const Cost& cost, engine::Size size, float x = 0,
                 bool choosesSide = false);
