// Shows the damage of a hit on a wall, and the devotion for it. A new hit replaces the previous one.
#pragma once
#include <optional>

#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIWarbattleDurable final : public ViewBase {
  public:
    void Show(double amount, std::optional<double> devotion);

  private:
    Member<engine::Text> lbdurtext{*this, "lbdurtext"}, lbdevotetext{*this, "lbdevotetext"};
    Maybe<engine::Node> ndDevote{*this, "ndDevote"};
};
