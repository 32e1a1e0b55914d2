// What the display around a board asks of the screen that it lies on.
#pragma once
#include "base/geometry.h"

namespace battle {
class CombatField;
}

class BattleScreen {
  public:
    virtual ~BattleScreen() = default;
    virtual battle::CombatField* Field() const = 0;          // nothing once another screen shows it
    virtual base::Vec2 ToBoard(base::Vec2 world) const = 0;  // a point of the screen as the battle counts it
    virtual bool IsDeploying() const = 0;  // units stand ready, the round hasn't begun
    virtual void StartRound() = 0;
};
