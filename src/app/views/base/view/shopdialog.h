#pragma once
#include <optional>

#include "engine/button.h"
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"

// What the dialogs of shops share: the goods at the top, and their prices, which rise with every purchase.
class ShopDialog : public ViewBase {
  protected:
    struct Price : Scope {
        Member<engine::Node> ndType{*this, "ndType"};
        Member<engine::Text> lbVal{*this, "lbVal"};
        std::optional<engine::Color> own;  // of the layout
    };
    Member<engine::Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<engine::Text> lbName{*this, "lbName"};
    Member<engine::RichText> lbDesc{*this, "lbDesc"};
    Members<Price> cost{*this, "cost"};
    Member<engine::Button> btSure{*this, "btSure"}, btClose{*this, "btClose"};

    void ShowGoods(const script::Value&
                       shopItem);  // with tmplId, amount (bought so far) and buyAmount (how often it may be)
    void ShowPrices(int count);  // of so many more; red when the player can't pay
    int Affordable(int most) const;  // how many of them every price allows
    bool CanPay(int count) const;  // tells what is missing

    int Limit() const;  // how many more may be bought
    double priceFactor = 1;

  private:
    CostList Total(int count) const;
    script::Table goods_;
    int bought_ = 0, mayBuy_ = 0;
    bool unlimited_ = false;
};
