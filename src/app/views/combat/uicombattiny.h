// The display (HUD) of a battle that the player only watches: heroes, weapons and clock.
#pragma once
#include "app/views/combat/heropanels.h"

class UICombatTiny final : public HeroPanels {
  public:
    void Update();
    // Provides portraits that the screen already shows, to be used as the display's figures.
    std::function<engine::NodePtr(bool isDefend, const std::string& folder)> portraits;

  private:
    void onCreate(CallArgs args) override;
    engine::NodePtr FindReusablePortrait(bool isDefend, const std::string& folder) override {
        return portraits ? portraits(isDefend, folder) : nullptr;
    }
    void ShowClock();
    void ShowCard(const battle::CombatHero& hero, bool isDefend);

    Member<engine::Text> lbTime{*this, "lbTime"}, lbRound{*this, "lbRound"};
    Members<engine::Text> lbPlayerName{*this, "lbPlayerName"};
    int64_t lastTime = -1;
    bool escalates = false;
};
