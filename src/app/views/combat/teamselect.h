// A window with some teams, of which the player taps one.
#pragma once
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

// Its leader and its fight power; the soldiers are the derived card's business.
class TeamChoice : public ViewBase {
  public:
    Member<engine::Widget> panelBG{*this, "panelBG"};

  protected:
    void ShowLeader(const RecordPtr& team);

  private:
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};
    Member<engine::Text> labelFightPower{*this, "labelFightPower"};
};

class TeamSelect : public ViewBase {
  protected:
    void Offer(const script::Table& teams, const script::Function& pick, const char* cardName);

  private:
    Member<engine::Node> nodeSelect{*this, "nodeSelect"};
    Maybe<engine::Node> ndNone{*this, "ndNone"};
    Member<engine::Button> btnCancel{*this, "btnCancel"};
};
