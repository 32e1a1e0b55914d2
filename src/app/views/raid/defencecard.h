// One of the player's teams, which can be selected for the defence of the castle.
#pragma once
#include "app/views/raid/troopicons.h"
#include "packages/mvc/viewbase.h"
#include "record/names/army.h"

class DefenceCard final : public ViewBase {
  public:
    // `number`: position among the selected teams; 0: not selected.
    void Show(const record::team& team, int number);

  private:
    void onCreate(CallArgs) override { rest = imgSelect->Position(); }
    void ShowHero(const PtrTo<record::hero>& hero);

    Member<engine::Node> panelBG{*this, "panelBG"}, heroIcon{*this, "heroIcon"},
        heroQuality{*this, "heroQuality"}, heroType{*this, "heroType"}, ndBusy{*this, "ndBusy"},
        imgSelect{*this, "imgSelect"};
    Members<engine::Node> star{*this, "star"};
    Members<TroopIcon> ndSoldier{*this, "ndSoldier"};
    Member<engine::Text> heroName{*this, "heroName"}, heroLevel{*this, "heroLevel"},
        labelFightPower{*this, "labelFightPower"}, lbNumber{*this, "lbNumber"};
    engine::Vec2 rest;  // position of the marker while the team isn't selected
};
