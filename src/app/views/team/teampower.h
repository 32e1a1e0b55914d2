// Shows a team's fight power ("战力 1200"), or that the team has no soldiers yet.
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
    Maybe<engine::Text> lbTeamPlayerName_;  // names the team's owner on other screens; emptied here
};
