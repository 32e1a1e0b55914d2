// Lets the player move stacks between the start tiles before a round.
#pragma once
#include "app/views/combat/combatboard.h"

namespace engine {
struct Touch;
struct TouchListener;
}  // namespace engine

class DeployDrag {
  public:
    explicit DeployDrag(CombatBoard& board);  // listens to the board's touches
    void SetEnabled(bool on);
    void Cancel();  // returns the dragged unit to its tile
    bool HasMoved() const { return hasMoved_; }

  private:
    struct Target {
        battle::HexTile* tile = nullptr;
        int slot = 0;  // start slot of the attacking side, 0 if the unit can't be placed there
    };
    bool Began(const engine::Touch& touch);
    void Moved(const engine::Touch& touch);
    void Ended(const engine::Touch& touch);
    battle::CombatSoldier* UnitAtPoint(engine::Vec2 point) const;
    Target FindTarget(engine::Vec2 way) const;
    void HighlightStartTiles(bool shown);
    void ReturnToTile();
    void EndDrag();

    CombatBoard& board_;
    std::shared_ptr<engine::TouchListener> listener_;
    battle::CombatSoldier* selected_ = nullptr;
    engine::Vec2 from_, unitFrom_;
    bool moved_ = false, hasMoved_ = false;  // the current unit was moved; any stack was moved so far
    engine::NodePtr highlight_;
};
