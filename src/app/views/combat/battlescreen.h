// Interface of the screen that contains a board, for the display (HUD) around the board.
#pragma once
#include "base/geometry.h"

namespace battle {
class CombatField;
}

class BattleScreen {
  public:
    virtual ~BattleScreen() = default;
    virtual battle::CombatField* Field() const = 0;  // null after another screen has taken over the battle
    // Converts screen coordinates to battle coordinates.
    virtual base::Vec2 ToBoard(base::Vec2 world) const = 0;
    virtual bool IsDeploying() const = 0;  // units are placed, but the round hasn't started
    virtual void StartRound() = 0;
};
