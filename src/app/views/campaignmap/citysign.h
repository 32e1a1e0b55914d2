// The sign above a city that an official of the player's country has marked, or
// chosen for the assembly of the country's armies.
#pragma once
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"

class CitySign {
  public:
    explicit CitySign(ViewBase& node) : node_(node) {}
    void Refresh(int64_t city);

  private:
    void Show(const char* order) const;

    ViewBase& node_;
    Member<engine::Node> ndSign{node_, "ndSign"};
    Member<engine::Widget> lySign{node_, "lySign"};
};
