// A team before a gate that regularly reports its position to a callback.
#pragma once
#include "app/views/war/battle/teamfigure.h"

class GateFigure : public TeamFigure {
  public:
    void updateIsClick(bool on) { isClick = on; }
    void rotateHero() { Face(-1); }

  protected:
    void ShowTeamAtGate(const WarTeam& team, bool defends);
    // Reports about once a second. The interval is slightly different for each team.
    void StartReporting(engine::Node& on);
    bool TakesTaps() const override { return isClick && TeamFigure::TakesTaps(); }

    Member<engine::Node> tiredImage{*this, "tiredImage"}, beingAttackedImage{*this, "beingAttackedImage"},
        sneakAttack{*this, "sneakAttack"}, watchImage{*this, "watchImage"}, weaponImage{*this, "weaponImage"},
        reward{*this, "reward"}, asndIcon{*this, "asndIcon"};
    Member<engine::Text> asamount{*this, "asamount"};
    script::Function callback;  // gets (x, y) in world coordinates
    bool isClick = true;
};
