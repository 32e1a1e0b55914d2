// Tooltips with the teams of a player or of a city's defenders. Created with {name, level, countryId, ...},
// the teams by their places, and what their lists of soldiers are called: "visit", "warbattle" or "npc".
#pragma once
#include "app/controls/hintbase.h"
#include "app/views/soldier/troopcard.h"

class TeamHint : public HintBase {
  protected:
    void onCreate(CallArgs args) override;

  private:
    struct Troop : Scope {
        TroopCard card{*this};
    };
    struct Team : Scope {
        Member<engine::Node> vHero{*this, "vHero"};
        Maybe<engine::Node> heroIcon{*this, "heroIcon"};  // of a hero that isn't shown as a card
        Members<Troop> vSoldier{*this, "vSoldier"};
    };
    static void Show(Team& cell, const script::Value& team, const std::string& soldiers);

    Member<engine::Text> lbName{*this, "lbName"};
    Members<Team> ndTeam{*this, "ndTeam"};
};
