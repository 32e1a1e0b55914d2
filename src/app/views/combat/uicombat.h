// The display of a full-screen battle: heroes, waiting teams, clock, speed and pause; between rounds who
// lost.
#pragma once
#include <optional>

#include "app/views/combat/heropanels.h"
#include "app/views/combat/teamqueue.h"
#include "engine/button.h"

class UICombat final : public HeroPanels {
  public:
    enum class UI_STATUS { DEPLOY, COMBAT };

    void Update();
    // False when it stands there already: then `done` isn't called.
    bool SwitchTo(UI_STATUS to, std::function<void()> done = nullptr);
    void ShowRoundResult(std::function<void()> done);
    void HideGivingUp();  // the arena's battles are fought to their end
    void OfferReplay(std::function<void()> start);

    bool uiAnimaComplete = true;  // false while it changes to deployment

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
    void Restart();
    void Tick();
    void ShowWinTimes();

    UI_STATUS status = UI_STATUS::DEPLOY;
    ViewPtr pausePopup;
};

// The same battle from its beginning: replays with the same course, others with a new one, which the server
// hears of.
void RestartBattle(battle::CombatField* field);
