#pragma once
#include "app/views/alliance/communicate/uibasenode.h"
#include "app/views/chat/speechcell.h"

// A chat line, or a notice without a sender.
class UINodeTalk final : public SpeechCell, public FeedCell {
  public:
    static float CalculateCellH(const FeedItem& item);
    void onUpdate(const FeedItem& item) override;

  private:
    void ShowNotice(const std::string& text, bool isBad);
    Member<engine::Node> lyLine{*this, "lyLine"}, lyNotice{*this, "lyNotice"};
    Member<engine::Panel> imgNotice{*this, "imgNotice"};
    Member<engine::Text> lbNotice{*this, "lbNotice"};
};
