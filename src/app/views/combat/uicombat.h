// The display (HUD) of a full-screen battle: heroes, waiting teams, clock,
// speed and pause, and the result of each round.
#pragma once
#include <optional>

#include "app/views/combat/heropanels.h"
#include "app/views/combat/teamqueue.h"
#include "engine/button.h"

class UICombat final : public HeroPanels {
  public:
    enum class UI_STATUS { DEPLOY, COMBAT };

    void Update();
    // Shows the parts for a status, then calls `done`. If that status is already shown, returns false and
    // doesn't call `done`.
    bool SwitchTo(UI_STATUS to, std::function<void()> done = nullptr);
    void ShowRoundResult(std::function<void()> done);
    void HideGivingUp();  // for arena and abyss battles, which can't be given up
    void OfferReplay(std::function<void()> start);

    bool uiAnimaComplete = true;  // false during the change to deployment

  private:
    struct RoundHead : HeroLook {
        void ShowHead(const HeroFacts& hero) const override;
    };
    Member<engine::Button> btnStart{*this, "btnStart"}, btnGiveup{*this, "btnGiveup"},
        btnSpeed{*this, "btnSpeed"}, btnSkip{*this, "btnSkip"}, btnContinue{*this, "btnContinue"};
    Member<engine::Image> sprSpeed{*this, "sprSpeed"}, sprResult{*this, "sprResult"};
    Member<engine::Text> labelTime{*this, "labelTime"}, labelRound{*this, "labelRound"};
    Member<engine::Node> ndStartAnima{*this, "ndStartAnima"}, lyDeployDown{*this, "lyDeployDown"},
        startright{*this, "startright"}, deployright{*this, "deployright"}, ndSprResult{*this, "ndSprResult"};
    Members<TeamQueue> nodeHero{*this, "nodeHero"};
    Members<RoundHead> roundResHead{*this, "roundResHead"};

    void onCreate(CallArgs args) override;
    void GiveUp();
    void ChangeSpeed();
    void ShowSpeed();
    void Pause();
    void UpdateClock();
    void ShowWinTimes();

    UI_STATUS status = UI_STATUS::DEPLOY;
    ViewPtr pausePopup;
};
