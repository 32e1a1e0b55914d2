#pragma once
#include <optional>

#include "engine/button.h"
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"

// Base class of the shops' purchase dialogs: shows the goods and
// their prices, which rise with every purchase.
class ShopDialog : public ViewBase {
  protected:
    struct Price : Scope {
        Member<engine::Node> ndType{*this, "ndType"};
        Member<engine::Text> lbVal{*this, "lbVal"};
        std::optional<engine::Color> own;  // text colour from the layout
    };
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<engine::Text> lbName{*this, "lbName"};
    Member<engine::RichText> lbDesc{*this, "lbDesc"};
    Members<Price> cost{*this, "cost"};
    Member<engine::Button> btSure{*this, "btSure"}, btClose{*this, "btClose"};

    void ShowGoods(
        const script::Value& shopItem);  // {tmplId, amount: bought so far, buyAmount: purchase limit}
    void ShowPrices(int count);  // total for `count` more units, red when the player can't pay
    int AffordableCount(int most) const;  // how many units the player can pay for, up to `most`
    bool AskForPrice(int count) const;  // see AskForPayment

    int UnitsLeft() const;  // how many more units may be bought
    double priceFactor = 1;

  private:
    CostList TotalPrice(int count) const;
    script::Table goods_;
    int bought_ = 0, mayBuy_ = 0;
    bool unlimited_ = false;
};
