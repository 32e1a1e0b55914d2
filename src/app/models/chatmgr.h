// Chat lines that came while the chat was closed wait here for the bar that announces them.
#pragma once
#include <deque>

#include "rules/records/records.h"
#include "rules/tables/config.h"

class ChatMgr final : public ManagerBase {
  public:
    static constexpr int FACE_TOTAL = 41;  // face 3 is written "[3]"

    void init() override;
    RecordPtr PopNewChat();  // the oldest; null when none waits
    void ForgetNewChat() { newTalks_.clear(); }
    script::Table GetChatCofig() { return Config("chat/chatcofig"); }

  private:
    void Refresh();

    std::deque<RecordPtr> newTalks_;
    int64_t maxTalkTime_ = 0;  // of the newest line that was seen
};

inline ChatMgr& Chat() { return GetManager<ChatMgr>(); }
