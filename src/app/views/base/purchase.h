// Small dialogs in which the player pays, buys or uses something. Each closes before it calls back.
#pragma once
#include <functional>
#include <string>

#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"

// "Pay so much for this?" The text isn't looked up.
void AlertBuy(const std::string& text, int64_t currency, double cost, std::function<void()> ok);
// Shows what is given and what it costs; `timesLeft` fills the line about how often it may still be bought, nil hides it.
void AlertDropBuy(const DropList& drops, const CostList& costs, const script::Value& timesLeft,
                  std::function<void()> ok);
// How many of an item the player has shall be used?
struct ItemUse {
    std::function<std::string(int amount)> describe;
    std::function<int()> amount;  // chosen at first, and the most that may be
    std::function<void(int amount)> ok;
};
ViewPtr ConfirmItem(int64_t itemTmplId, ItemUse use);
