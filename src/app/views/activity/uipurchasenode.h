// A list row with a product of the store.
#pragma once
#include "config/names/shops.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class UIPurchaseNode final : public ViewBase {
  public:
    void onUpdate(const config::product& tmpl);

  private:
    struct Pack : Scope {
        Member<engine::Node> ndMiddle{*this, "ndMiddle"}, ndDouble{*this, "double"}, ndCard{*this, "ndCard"},
            ndprice{*this, "ndprice"};
        Member<engine::Text> moneyA{*this, "moneyA"}, moneyB{*this, "moneyB"}, lbTextA{*this, "lbTextA"},
            lbTextB{*this, "lbTextB"}, directvalue{*this, "directvalue"},
            lbleftupTextA{*this, "lbleftupTextA"}, lbleftupTextB{*this, "lbleftupTextB"};
        Maybe<engine::Node> title{*this, "title"};
        Maybe<engine::Text> goldamt{*this, "goldamt"}, redamt{*this, "redamt"};

        void Show(const config::product& tmpl);
        void ShowMonthCard(const config::product& tmpl);
        void ShowDailyFirstBonus(const config::product& tmpl);
        void ShowFirstPurchaseBonus(const config::product& tmpl);
        void ShowBadge(bool shows, const std::string& above, const std::string& below);
    };
    Members<Pack> panelcomp{*this, "panelcomp"};  // for products without and with a bonus
};
