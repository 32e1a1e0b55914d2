// One resource field in the list.
#pragma once
#include "config/names/lands.h"
#include "engine/button.h"
#include "packages/mvc/viewbase.h"

class UIMapResourceNode final : public ViewBase {
  public:
    void onUpdate(const config::landplace& building, int currency);

  private:
    void Occupy();
    void GiveUp();

    Member<engine::Node> currencyIcon{*this, "currencyIcon"}, get{*this, "get"}, notGet{*this, "notGet"};
    Member<engine::Text> name{*this, "name"}, mapname{*this, "mapname"}, lbYield{*this, "lbYield"};
    Member<engine::Button> btnGet{*this, "btnGet"}, btnGiveup{*this, "btnGiveup"};
    int64_t id_ = 0;
};
