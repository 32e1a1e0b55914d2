// What a hit took from a wall, and the devotion that it brought; a newer hit replaces the last.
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
