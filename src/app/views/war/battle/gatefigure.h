// A team before a gate that tells again and again where it is, for what follows it.
#pragma once
#include "app/views/war/battle/teamfigure.h"

class GateFigure : public TeamFigure {
  public:
    void updateIsClick(bool on) { isClick = on; }
    void rotateHero() { Face(-1); }

  protected:
    void StandAtGate(const WarTeam& team, bool defends);
    // About once a second, each team at a pace of its own.
    void StartBeat(engine::Node& on);
    bool TakesTaps() const override { return isClick && TeamFigure::TakesTaps(); }

    Member<engine::Node> tiredImage{*this, "tiredImage"}, beingAttackedImage{*this, "beingAttackedImage"},
        sneakAttack{*this, "sneakAttack"}, watchImage{*this, "watchImage"}, weaponImage{*this, "weaponImage"},
        reward{*this, "reward"}, asndIcon{*this, "asndIcon"};
    Member<engine::Text> asamount{*this, "asamount"};
    script::Function callback;  // (x, y) in the world
    bool isClick = true;
};
