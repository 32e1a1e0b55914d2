// A battle report in the mailbox.
#pragma once
#include "app/views/mail/dropline.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class UIMailinboxBattlelogNode final : public ViewBase {
  public:
    void onUpdate(const RecordPtr& mail);

  private:
    void onCreate(CallArgs args) override;
    void Replay();

    Member<engine::Text> lbTime{*this, "lbTime"}, lbResources{*this, "lbResources"};
    Member<engine::RichText> lbName{*this, "lbName"}, lbDesc{*this, "lbDesc"};
    Member<engine::Node> lyResources{*this, "lyResources"}, ndResources{*this, "ndResources"},
        lbNoLosses{*this, "lbNoLosses"};
    Members<engine::Text> lbResult{*this, "lbResult"};
    Members<DropLine> lyLosses{*this, "lyLosses"};
    Member<engine::Button> btReplay{*this, "btReplay"};
    RecordPtr mail_;
};
