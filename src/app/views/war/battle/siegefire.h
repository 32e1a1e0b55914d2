// Attackers before a gate throw burning stones at its wall. This is decoration only.
#pragma once
#include "app/views/war/battle/battlewall.h"
#include "app/views/war/battle/gatelines.h"

class SiegeFire {
  public:
    SiegeFire(Scope& view, const GateLines& lines, BattleWall& wall)
        : lines_(lines), wall_(wall), blast_(view, "blast") {}
    void ThrowStone();  // one stone, by a random attacker in view

  private:
    void FlyStone(engine::Node& layer, engine::Vec2 from, engine::Vec2 to);

    const GateLines& lines_;
    BattleWall& wall_;
    Members<engine::Node> blast_;  // points along the wall, from top to bottom
};
