// The yield of a city in each currency, coins first. Holy cities yield 50 % more.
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
