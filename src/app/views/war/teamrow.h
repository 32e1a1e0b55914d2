// A team in the panels that send teams out: its hero, its soldiers, and whether it is chosen.
#pragma once
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/raid/troopicons.h"
#include "record/names/army.h"

class TeamRow : public ViewBase {
  protected:
    void onCreate(CallArgs args) override;
    void ShowTeam(const PtrTo<record::team>& team);
    void ShowChosen(bool chosen);  // the mark slides up from behind the card
    void ShowRefusal(const std::string& reason);  // shows the reason on a plate; "" hides the plate
    void ShowMarchTime(int64_t seconds);  // shows the travel time on a plate
    // Shows the team's tiredness and a button to clear it. The number is highlighted from `limit` on.
    void ShowTiredness(const PtrTo<record::team>& team, int64_t limit = 0);

    Member<engine::Widget> lyBg{*this, "lyBg"};
    Member<engine::Node> lbTiredFull{*this, "lbTiredFull"}, lbTimeBg{*this, "lbTimeBg"},
        ndNotSel{*this, "ndNotSel"};
    Member<engine::Text> lbTime{*this, "lbTime"}, lbLocate{*this, "lbLocate"},
        lbGrayDesc{*this, "lbGrayDesc"};
    Members<engine::Node> ndSoldier{*this, "ndSoldier"};
    SoldierSlots soldiers{ndSoldier, 0.68f};
    void OnTap(std::function<void()> tapped);  // for taps on the card and on its selection mark
    // Call for rows of a list: taps anywhere on the row then belong to the list.
    void PrepareForList();

  private:
    Member<engine::Node> ndSel{*this, "ndSel"};
    // A hero card, or separate parts.
    Maybe<engine::Node> ndHero{*this, "ndHero"}, heroIcon{*this, "heroIcon"}, imgBusy{*this, "imgBusy"};
    Members<TroopIcon> soldier{*this, "soldier"};  // shown instead of soldier cards
    Member<engine::Text> lbFightPower{*this, "lbFightPower"}, lbTired{*this, "lbTired"};
    Member<engine::Widget> btTiredHint{*this, "btTiredHint"};
    std::shared_ptr<UIHeroHead> head_;
    float restY_ = 0, plateX_ = 0;
};

// Returns the time as text with at most two units, e.g. "1分15秒".
std::string MarchTime(int64_t seconds);
