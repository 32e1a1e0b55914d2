// "combat.combatwatchscene": fights one after another for spectators. Whoever made it hands over the next
// field when m_nSceneStatus says that the last one is over, and sets its speed.
#pragma once
#include "app/views/combat/watchedbattle.h"

class CombatWatchScene final : public WatchedBattle {
  public:
    void SetCombatInfo(const FieldPtr& field);
    std::string Music() const override;

  private:
    void onCreate(CallArgs) override { MakeStage(); }
    void Over() override { m_uiCombat->SetVisible(false); }
};
