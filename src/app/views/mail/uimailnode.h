// A mail in the mailbox.
#pragma once
#include "app/views/mail/dropline.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/social/mailbox.h"

class UIMailNode final : public ViewBase {
  public:
    void onUpdate(const RecordPtr& mail);

  private:
    void onCreate(CallArgs args) override;
    void ShowAttachments();
    void ShowBattle();
    void ShowLosses(ViewPtr& panel, const char* title, const DropList& fallen);
    void ShowButtons();
    void TakeAttachments();
    void Delete();
    void AcceptInvitation();

    Member<engine::Node> ndIconBox{*this, "ndIconBox"}, ndIcon{*this, "ndIcon"}, ndItems{*this, "ndItems"};
    Member<engine::RichText> lbName{*this, "lbName"}, lbDesc{*this, "lbDesc"};
    Members<DropLine> lyDrops{*this, "lyDrops"};  // gains, losses
    Member<engine::Node> lyBattle{*this, "lyBattle"};
    ViewPtr attackers_, defenders_;  // fallen soldiers of both sides
    Member<engine::Text> lbTime{*this, "lbTime"};
    Member<engine::Button> btReply{*this, "btReply"}, btJoin{*this, "btJoin"}, btTake{*this, "btTake"},
        btDelete{*this, "btDelete"};
    RecordPtr mail_;
};
