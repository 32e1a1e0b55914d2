// Keeps chat lines that arrived while the chat was closed, for the bar that announces them.
#pragma once
#include <deque>

#include "config/alliance.h"
#include "record/names/social.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ChatMgr final : public ManagerBase {
  public:
    static constexpr int FACE_TOTAL = 41;  // face 3 is written "[3]"

    void init() override;
    PtrTo<record::talk> PopNewChat();  // the oldest one, null if there is none
    void ForgetNewChat() { newTalks_->clear(); }
    script::Table GetChatCofig() { return SingleConfig<config::chatrules>(); }

  private:
    void Refresh();

    PerPlayer<std::deque<PtrTo<record::talk>>> newTalks_;
    int64_t maxTalkTime_ = 0;  // time of the newest line seen
};

inline ChatMgr& Chat() { return GetManager<ChatMgr>(); }
