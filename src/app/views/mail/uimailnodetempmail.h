// The summary of many fights in the mailbox.
#pragma once
#include "app/views/mail/dropline.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIMailNodeTempMail final : public ViewBase {
  public:
    void onUpdate(const RecordPtr& summary);

  private:
    void onCreate(CallArgs args) override;
    void OpenDetail();

    Member<engine::RichText> lbName{*this, "lbName"}, lbDesc{*this, "lbDesc"};
    Member<engine::Text> lbTime{*this, "lbTime"};
    Members<engine::Text> lbResult{*this, "lbResult"};
    Members<DropLine> lyDrops{*this, "lyDrops"};
    Member<engine::Node> lbNoLosses{*this, "lbNoLosses"},
        lbFighting{*this, "lbFighting"};  // visible while the battle is still going on
    Member<engine::Button> btDetail{*this, "btDetail"};
    RecordPtr summary_;
};
