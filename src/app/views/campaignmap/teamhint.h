// Tooltips with the teams of a player or of a city's defenders. Created with {name, level, countryId, ...},
// the teams by their places, and what their lists of soldiers are called: "visit", "warbattle" or "npc".
#pragma once
#include "app/controls/hintbase.h"
#include "app/views/combat/soldierslots.h"
#include "app/views/hero/uiherohead.h"

class TeamHint : public HintBase {
  protected:
    void onCreate(CallArgs args) override;

  private:
    struct Team : Scope {
        Member<engine::Node> vHero{*this, "vHero"};
        Members<engine::Node> vSoldier{*this, "vSoldier"};
    };
    static void Show(Team& cell, const script::Value& team, const std::string& soldiers);

    Member<engine::Text> lbName{*this, "lbName"};
    Members<Team> ndTeam{*this, "ndTeam"};
};
