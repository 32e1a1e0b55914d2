// What a city yields, in each currency from the coin on; holy cities yield half as much again.
#pragma once
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/war/campaignmapmgr.h"

class CityIncome {
  public:
    explicit CityIncome(Scope& panel) : ndIncome(panel, "ndIncome") {}
    void Show(int64_t city, bool withBonus);

  private:
    struct Slot : Scope {
        Member<engine::Node> ndIcon{*this, "ndIcon"};
        Member<engine::Text> lbValue{*this, "lbValue"}, lbHolyValue{*this, "lbHolyValue"};
    };
    Members<Slot> ndIncome;
};
