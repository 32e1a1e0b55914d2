#include "app/models/chatmgr.h"

#include "app/controls/listening.h"
#include "app/models/screens.h"
#include "record/social.h"
#include "rules/clock/servertime.h"

namespace {
const ManagerClass<ChatMgr> chatMgr{"chat.chatmgr"};
const ManagerPart<ChatMgr> askedOfTalk{nullptr,
                                       {{"PopNewChat", script::Method<&ChatMgr::PopNewChat>},
                                        {"GetChatCofig", script::Method<&ChatMgr::GetChatCofig>},
                                        {"FACE_TOTAL", script::Field<&ChatMgr::FACE_TOTAL>}}};
constexpr size_t mostWaiting = 20;
}  // namespace

void ChatMgr::init() {
    maxTalkTime_ = ServerTime();
    ListenPlayerDataChange({"talk", "playerReset"}, [this] { Refresh(); });
    Refresh();
}

void ChatMgr::Refresh() {
    bool isOpen = IsShown("chat.uichatmain");
    int64_t seen = maxTalkTime_;
    for (const auto& talk : AllRecords<record::talk>()) {
        int64_t time = talk->time();
        if (time > seen && !isOpen) newTalks_->push_back(talk);
        maxTalkTime_ = std::max(maxTalkTime_, time);
    }
    auto age = [](const auto& talk) { return std::pair(talk->time(), talk->dataId()); };
    std::sort(newTalks_->begin(), newTalks_->end(),
              [&](const auto& a, const auto& b) { return age(a) < age(b); });
    while (newTalks_->size() > mostWaiting) newTalks_->pop_front();
}

PtrTo<record::talk> ChatMgr::PopNewChat() {
    if (newTalks_->empty()) return nullptr;
    auto oldest = newTalks_->front();
    newTalks_->pop_front();
    return oldest;
}
