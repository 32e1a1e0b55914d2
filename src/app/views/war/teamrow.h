// A team in the panels that send teams out: its hero, its soldiers, and whether it is chosen.
#pragma once
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/raid/troopicons.h"

class TeamRow : public ViewBase {
  protected:
    void onCreate(CallArgs args) override;
    void ShowTeam(const RecordPtr& team);
    void ShowChosen(bool chosen);  // the mark comes up from behind the card
    void ShowRefusal(const std::string& reason);  // on a plate; none without a reason
    void ShowTime(int64_t seconds);  // on its way, on a plate
    void ShowTiredness(const RecordPtr& team,
                       int64_t limit = 0);  // with a way to clear it; marked from the limit on

    Member<engine::Widget> lyBg{*this, "lyBg"};
    Member<engine::Node> lbTiredFull{*this, "lbTiredFull"}, lbTimeBg{*this, "lbTimeBg"},
        ndNotSel{*this, "ndNotSel"};
    Member<engine::Text> lbTime{*this, "lbTime"}, lbLocate{*this, "lbLocate"},
        lbGrayDesc{*this, "lbGrayDesc"};
    Members<engine::Node> ndSoldier{*this, "ndSoldier"};
    SoldierSlots soldiers{ndSoldier, 0.68f};
    void OnTap(std::function<void()> tapped);  // on its card, or on the mark that stands out behind it
    void StandInList();  // a tap anywhere on it counts

  private:
    Member<engine::Node> ndSel{*this, "ndSel"};
    Maybe<engine::Node> ndHero{*this, "ndHero"}, heroIcon{*this, "heroIcon"},  // a card, or parts of its own
        imgBusy{*this, "imgBusy"};
    Members<TroopIcon> soldier{*this, "soldier"};  // in the place of cards
    Member<engine::Text> lbFightPower{*this, "lbFightPower"}, lbTired{*this, "lbTired"};
    Member<engine::Widget> btTiredHint{*this, "btTiredHint"};
    std::shared_ptr<UIHeroHead> head_;
    float restY_ = 0, plateX_ = 0;
};

// "1分15秒": at most two units.
std::string MarchTime(int64_t seconds);
