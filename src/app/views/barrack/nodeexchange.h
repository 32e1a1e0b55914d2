// One of the goods in the lists of shops.
#pragma once
#include "engine/button.h"
#include "packages/mvc/viewbase.h"

class NodeExchange final : public ViewBase {
  public:
    void Update(const script::Table& barrackItem);           // {id, price}: a badge for soldierium
    void UpdateShopItem(const script::Value& goods);         // {shopitemTmpl, buyAmount: units bought}
    void UpdateShowShopDropItem(const script::Value& drop);  // {tmplId, power}: what a shop may offer

  private:
    void onCreate(CallArgs args) override;
    void ShowItem(int64_t item);
    void ShowPrice(bool shows);

    Member<engine::Button> btnGoods{*this, "btnGoods"};
    Member<engine::Widget> lyIcon{*this, "lyIcon"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"}, imgQuality{*this, "imgQuality"},
        iconPrice{*this, "iconPrice"}, showDesc{*this, "showDesc"};
    Maybe<engine::Node> nodePrice{*this, "nodePrice"},
        imgEmpty{*this, "imgEmpty"};  // around the price, in its place when sold out
    Member<engine::Text> lbAmount{*this, "lbAmount"}, labelName{*this, "labelName"},
        labelPrice{*this, "labelPrice"}, showType{*this, "showType"};
};
