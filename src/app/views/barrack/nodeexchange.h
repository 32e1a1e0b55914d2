// List cell for goods of a shop.
#pragma once
#include "config/names/shops.h"
#include "engine/button.h"
#include "packages/mvc/viewbase.h"

class NodeExchange final : public ViewBase {
  public:
    void Update(const config::badge& badge);                 // for sale for soldierium
    void UpdateShopItem(const script::Value& goods);         // {shopitemTmpl, buyAmount: units bought}
    void UpdateShowShopDropItem(const script::Value& drop);  // {tmplId, power}: a possible offer of a shop

  private:
    void onCreate(CallArgs args) override;
    void ShowItem(int64_t item);
    void ShowPrice(bool shows);

    Member<engine::Button> btnGoods{*this, "btnGoods"};
    Member<engine::Widget> lyIcon{*this, "lyIcon"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"}, imgQuality{*this, "imgQuality"},
        iconPrice{*this, "iconPrice"}, showDesc{*this, "showDesc"};
    Maybe<engine::Node> nodePrice{*this, "nodePrice"},
        imgEmpty{*this, "imgEmpty"};  // replaces the price when the goods are sold out
    Member<engine::Text> lbAmount{*this, "lbAmount"}, labelName{*this, "labelName"},
        labelPrice{*this, "labelPrice"}, showType{*this, "showType"};
};
