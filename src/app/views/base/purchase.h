// Small dialogs for paying, buying or using something. Each closes before its callback runs.
#pragma once
#include <string>

#include "base/kept.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"

// Asks whether to pay the price. `text` must already be translated.
void AlertBuy(const std::string& text, int64_t currency, double cost, Kept<void()> ok);
// Shows the goods and their price. `boughtToday` is the number of purchases made today; nil hides that line.
void AlertDropBuy(const DropList& drops, const CostList& costs, const script::Value& boughtToday,
                  Kept<void()> ok);
struct ItemUse {
    Kept<std::string(int amount)> describe;
    Kept<int()> amount;  // initial selection, which is also the maximum
    Kept<void(int amount)> ok;
};
// Asks how many units of an owned item to use.
ViewPtr ConfirmItem(int64_t itemTmplId, ItemUse use);
