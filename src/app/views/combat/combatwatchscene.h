// "combat.combatwatchscene": shows consecutive fights to spectators. The scene's creator sets the speed, and
// passes the next field when m_nSceneStatus shows that the previous fight is over.
#pragma once
#include "app/views/combat/watchedbattle.h"

class CombatWatchScene final : public WatchedBattle {
  public:
    void SetCombatInfo(const FieldPtr& field);
    std::string Music() const override;

  private:
    void onCreate(CallArgs) override { CreateBoard(); }
    void OnFightOver() override { m_uiCombat->SetVisible(false); }
};
