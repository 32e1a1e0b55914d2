#include "rules/records/changes.h"

#include "base/log.h"

namespace {

std::map<std::string, int>& AnnouncementCounts() {
    static auto* told = new std::map<std::string, int>;
    return *told;
}

std::shared_ptr<ChangeSet> BuildAnnouncement(const std::string& key, const script::Value& value) {
    ++AnnouncementCounts()[key];
    auto changes = std::make_shared<ChangeSet>();
    (*changes)[key].value = value;
    return changes;
}

}  // namespace

int TimesAnnounced(const std::string& key) { return AnnouncementCounts()[key]; }

void ListenPlayerDataChange(const ListenKeys& keys, Kept<void(const std::string&, const Change&)> listener) {
    NotifyDispatch.AddNotifyListener(NOTIFY_TAG::PLAYERDATA_CHANGE, ListenerFor(keys, std::move(listener)));
}
void ListenPlayerDataChange(const ListenKeys& keys, Kept<void()> listener) {
    ListenPlayerDataChange(
        keys, [listener = std::move(listener)](const std::string&, const Change&) { listener(); });
}

void DispatchPlayerDataChange(const std::string& key, const script::Value& value) {
    NotifyDispatch.AddNotification({NOTIFY_TAG::PLAYERDATA_CHANGE, {}, BuildAnnouncement(key, value)});
}

void DispatchPlayerDataChangeImmediately(const std::string& key) {
    NotifyDispatch.DispatchNotification({NOTIFY_TAG::PLAYERDATA_CHANGE, {}, BuildAnnouncement(key, {})});
}

void RemovePlayerDataChange(const std::string& key) {
    NotifyDispatch.RemoveQueued([&](const Notification& waiting) {
        bool matches = waiting.m_nType == NOTIFY_TAG::PLAYERDATA_CHANGE && waiting.changes->contains(key);
        if (matches) printInfo("notify removed");
        return matches;
    });
}
