// Chat lines: UIChatCountryNode shows the speaker's country and war, UIChatGuildNode is for a single country.
#pragma once
#include "app/views/chat/speechcell.h"
#include "record/names/social.h"
#include "rules/records/records.h"

class ChatCell : public SpeechCell {
  public:
    virtual void onUpdate(const record::talk& talk, bool showTime, bool isFlip, int64_t type) = 0;
};

class UIChatCountryNode final : public ChatCell {
  public:
    void onUpdate(const record::talk& talk, bool showTime, bool isFlip, int64_t type) override;

  private:
    Member<engine::Node> lbSameWar{*this, "lbSameWar"}, lbNotSameWar{*this, "lbNotSameWar"};
};

class UIChatGuildNode final : public ChatCell {
  public:
    void onUpdate(const record::talk& talk, bool showTime, bool isFlip, int64_t type) override;
};
