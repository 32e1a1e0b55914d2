// "战力 1200", or that the team has no soldiers yet.
#pragma once
#include "engine/text.h"
#include "packages/mvc/scope.h"

class TeamPower {
  public:
    explicit TeamPower(Scope& view)
        : lbTeamFightPower_(view, "lbTeamFightPower"), lbTeamPlayerName_(view, "lbTeamPlayerName") {}
    void Show(double power);

  private:
    Member<engine::Text> lbTeamFightPower_;
    Maybe<engine::Text> lbTeamPlayerName_;  // other screens name the team's lord in such a row
};
