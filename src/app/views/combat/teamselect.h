// Popup for selecting one of several teams.
#pragma once
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/army.h"
#include "rules/records/records.h"

// Base class of a team's card: shows the leader and the fight power. Derived classes show the soldiers.
class TeamChoice : public ViewBase {
  public:
    Member<engine::Widget> panelBG{*this, "panelBG"};

  protected:
    void ShowLeader(const PtrTo<record::team>& team);

  private:
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};
    Member<engine::Text> labelFightPower{*this, "labelFightPower"};
};

class TeamSelect : public ViewBase {
  protected:
    void ListTeams(const script::Table& teams, const script::Function& pick, const char* cardName);

  private:
    Member<engine::Node> nodeSelect{*this, "nodeSelect"};
    Maybe<engine::Node> ndNone{*this, "ndNone"};
    Member<engine::Button> btnCancel{*this, "btnCancel"};
};
