// Prices drawn into nodes that a screen gives.
#pragma once
#include <optional>

#include "app/views/base/drawnodes.h"
#include "packages/mvc/scope.h"
#include "rules/economy/cost.h"

struct CostLook {
    bool checksColour = true;  // red when the player can't pay, else white
    bool greenWhenPayable = false;  // instead of white
    bool noHint = false;
    bool showsOwned = false;  // of an item: how many the player has
};

// Where the layout has an icon, a text and more for the price.
void SetCostComp(const ItemNodes& nodes, const Cost& cost, bool checksColour = true);
struct PricePlace : Scope {  // one of several such
    Member<engine::Node> ndType{*this, "ndType"};
    Member<engine::Text> lbVal{*this, "lbVal"};
    void Show(const Cost& cost, bool checksColour = true) const {
        SetCostComp({.icon = &*ndType, .amount = &*lbVal}, cost, checksColour);
    }
};
// Where it has only a place: an icon and a text of their own, 42 high, from there to the right, and a hint. Gives their size, or
// nothing for a kind that can't be drawn. The next call on the node replaces them.
std::optional<engine::Size> SetCost(engine::Node& node, const Cost& cost, const CostLook& look = {});
// The same into such an icon and text of a data text's own.
std::optional<engine::Size> SetCost(engine::Node& icon, engine::Text& value, const Cost& cost,
                                    bool checksColour);
// A button that nobody can use who can't pay, or who mustn't for another reason. It follows his purse, as the prices above do.
void GrayUnlessPayable(engine::Node& button, const CostList& costs, bool isGray = false);
// A tap on that area tells what the price is. Only for plain nodes.
void AddCostHint(engine::Node& node, const Cost& cost, engine::Size size, float x = 0,
                 bool choosesSide = false);
