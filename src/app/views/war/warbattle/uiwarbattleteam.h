// A team on the field inside a city. It lends its figures to the small combat scene in which it fights.
#pragma once
#include "app/views/combat/soldiersprite.h"
#include "app/views/war/battle/linefigure.h"

namespace warbattle {

class UIWarBattleTeam final : public LineFigure {
  public:
    ~UIWarBattleTeam() override;
    void setAnima(const std::string& name);
    bool HasFigures() const { return hasFigures; }
    std::vector<engine::NodePtr> popCombatRes();  // works once; the view is empty afterwards

    // Throws one stone at the wall. `hit` gets whether a war chariot threw it. If `leaves` is true, the team
    // walks off before `done`.
    void throwStone(std::function<void(bool byChariot)> hit, bool leaves, std::function<void()> done);

  private:
    void onCreate(CallArgs args) override;
    void AddSoldier(engine::Node&, const WarTeam::Stack&) override {}
    void Play(const std::string& animation) override;
    void Face(float side) override;
    void LoadSoldiers();
    void PlaceSoldiers();
    void UnloadArt();
    void WalkOff();

    std::vector<SoldierSpritePtr> soldiers;
    std::string artGroup;  // name of the group in the resource manager
    bool hasFigures = true, hasFire = false, isThrowing = false;
};

}  // namespace warbattle
