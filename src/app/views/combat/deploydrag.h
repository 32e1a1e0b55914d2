// Before a round the player moves his stacks between the start tiles.
#pragma once
#include "app/views/combat/combatboard.h"

namespace engine {
struct Touch;
struct TouchListener;
}  // namespace engine

class DeployDrag {
  public:
    explicit DeployDrag(CombatBoard& board);  // whose touches it hears
    void SetEnabled(bool on);
    void Cancel();  // what is held goes back to its place
    bool HasMoved() const { return hasMoved_; }

  private:
    struct Target {
        battle::HexTile* tile = nullptr;
        int slot = 0;  // of the attacking side; 0: the unit can't stand there
    };
    bool Began(const engine::Touch& touch);
    void Moved(const engine::Touch& touch);
    void Ended(const engine::Touch& touch);
    battle::CombatSoldier* Touched(engine::Vec2 point) const;
    Target FindTarget(engine::Vec2 way) const;
    void ShowPlaces(bool shown);
    void GoHome();
    void Finish();

    CombatBoard& board_;
    std::shared_ptr<engine::TouchListener> listener_;
    battle::CombatSoldier* selected_ = nullptr;
    engine::Vec2 from_, unitFrom_;
    bool moved_ = false, hasMoved_ = false;  // what is held; any stack so far
    engine::NodePtr highlight_;
};
