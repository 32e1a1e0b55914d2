// A team on the field inside a city. It lends its figures to the small combat that it fights there.
#pragma once
#include "app/views/combat/soldiersprite.h"
#include "app/views/war/battle/linefigure.h"

namespace warbattle {

class UIWarBattleTeam final : public LineFigure {
  public:
    ~UIWarBattleTeam() override;
    void setAnima(const std::string& name);
    bool HasFigures() const { return hasFigures; }
    std::vector<engine::NodePtr> popCombatRes();  // once; from then on the view is empty

    // One throw at the wall. `hit` hears whether a war chariot threw; a team that leaves walks off before
    // `done`.
    void throwStone(std::function<void(bool byChariot)> hit, bool leaves, std::function<void()> done);

  private:
    void onCreate(CallArgs args) override;
    void AddSoldier(engine::Node&, const WarTeam::Stack&) override {}
    void Play(const std::string& animation) override;
    void Face(float side) override;
    void LoadSoldiers();
    void PlaceSoldiers();
    void DropArt();
    void WalkOff();

    std::vector<SoldierSpritePtr> soldiers;
    std::string artGroup;  // of the resource manager
    bool hasFigures = true, hasFire = false, isThrowing = false;
};

}  // namespace warbattle
