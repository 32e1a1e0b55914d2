// The player's teams at a gate. Waiting teams can request to join the fight.
#pragma once
#include "app/views/war/battle/ownteams.h"
#include "engine/button.h"
#include "record/names/army.h"

struct GatePanel : TeamPanel {
    GatePanel() { showsRested = true; }
    Member<engine::Node> attackNode{*this, "attackNode"};
    Member<engine::Button> attackBtn{*this, "attackBtn"};
    Member<engine::Text> attackText{*this, "attackText"}, cdText{*this, "cdText"}, cdTime{*this, "cdTime"};
};

class GateTeams {
  public:
    explicit GateTeams(Scope& view) : team_(view, "team") {}
    void Show(int64_t cityId, int64_t battleId);
    void Clear() { Fill({}); }

  private:
    void Fill(const PtrsTo<record::team>& teams);
    void ShowRequestButton(GatePanel& panel, const OwnTeam& own);

    int64_t cityId_ = 0, battleId_ = 0;
    Members<GatePanel> team_;
};

// Whether the player's waiting teams request automatically to join the fight. Returns `unknown` until the
// player has made a choice.
bool IsAutoRequestOn(int64_t battleId, bool unknown);
