// Base class of tooltips with the teams of a player or of a city's defenders. Arguments: {name, level,
// countryId, ...}, the teams by position, and the kind of their soldier lists: "visit", "warbattle" or "npc".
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
        Maybe<engine::Node> heroIcon{*this, "heroIcon"};  // for layouts that don't show the hero as a card
        Members<Troop> vSoldier{*this, "vSoldier"};
    };
    static void Show(Team& cell, const script::Value& team, const std::string& soldiers);

    Member<engine::Text> lbName{*this, "lbName"};
    Members<Team> ndTeam{*this, "ndTeam"};
};
