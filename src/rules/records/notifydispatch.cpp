#include "rules/records/notifydispatch.h"

#include "base/clock.h"
#include "base/log.h"
#include "base/scheduler.h"

NotificationBus& NotificationBus::Instance() {
    static auto* bus = new NotificationBus;
    return *bus;
}

void NotificationBus::Init() {
    printInfo("notify dispatch initialization");
    static bool started = false;
    if (!std::exchange(started, true)) base::TheScheduler().Every(0, [this](double) { DeliverQueue(); });
}

void NotificationBus::AddNotification(Notification notification) {
    queue_.push_back(std::move(notification));
}

void NotificationBus::DispatchNotification(Notification notification) { Deliver(notification); }

NotificationBus::ListenerId NotificationBus::AddNotifyListener(int type, Listener listener, const void* owner,
                                                               std::source_location where) {
    auto entry = std::make_shared<Entry>(Entry{++lastId_, std::move(listener), owner, {}});
    auto& list = listeners_[type];
    if (checksTwice_ && owner) {
        entry->where = base::Format("%s:%d", where.file_name(), where.line());
        for (const auto& other : list)
            if (other->owner == owner && other->where == entry->where)
                printError("NotifyDispatch find duplicate listener from %s", entry->where);
    }
    list.push_back(std::move(entry));
    return lastId_;
}

bool NotificationBus::RemoveNotifyListener(int type, ListenerId id) {
    if (std::erase_if(listeners_[type], [id](const auto& entry) { return entry->id == id; })) return true;
    printInfo("remove listener failed, type:%d", type);
    return false;
}

void NotificationBus::RemoveQueued(const std::function<bool(const Notification&)>& matches) {
    std::erase_if(queue_, [&](const auto& notification) { return matches(notification); });
}

void NotificationBus::Deliver(const Notification& notification) {
    last_ = notification;
    auto listeners = listeners_[notification.m_nType];  // a copy, since listeners may add or remove listeners
    auto timed = measure ? measure(notification.m_nType, listeners.size()) : nullptr;
    for (const auto& entry : listeners)
        base::RunGuarded("notification", [&] { entry->function(notification); });
}

void NotificationBus::DeliverQueue() {
    double start = base::TheClock().MonotonicTime();
    std::map<std::string, int> counts;
    while (!queue_.empty()) {
        Notification notification = std::move(queue_.front());
        queue_.pop_front();
        if (notification.changes)
            for (const auto& [key, change] : *notification.changes) ++counts[key];
        Deliver(notification);
    }
    double seconds = base::TheClock().MonotonicTime() - start;
    if (seconds <= 1) return;
    base::ReportBug(base::Format("DispatchNotifications use long time %d", seconds));
    for (const auto& [key, count] : counts)
        base::ReportBug(base::Format("data %s dispatch %d times", key, count));
}
