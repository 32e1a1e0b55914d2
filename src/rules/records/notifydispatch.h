// The local notification bus. Models and views announce changes to each other without depending on each
// other.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <source_location>
#include <string>
#include <vector>

#include "base/kept.h"
#include "rules/records/record.h"

namespace NOTIFY_TAG {
enum : int {
    PLAYERDATA_CHANGE = 1,

    BINDING_SUCCESS = 41,

    COMBAT_START = 9473,
    COMBAT_END = 9474,
    COMBAT_REAL_START = 9475,
};
}

// The changes under one record tag, or the value sent with one event key.
struct Change {
    std::map<int64_t, RecordPtr> records;  // by dataId; null for a deleted record
    script::Value value;                   // sent with an event key
};
using ChangeSet = std::map<std::string, Change, std::less<>>;

struct Notification {
    int m_nType;
    std::vector<script::Value> m_Params;
    std::shared_ptr<const ChangeSet> changes;  // for PLAYERDATA_CHANGE
};

class NotificationBus {
  public:
    using Listener = Kept<void(const Notification&)>;
    using ListenerId = uint64_t;

    static NotificationBus& Instance();

    void Init();  // starts delivering the queue once per frame
    void AddNotification(Notification notification);       // delivered when the queue is processed next
    void DispatchNotification(Notification notification);  // delivered before this returns

    // The owner is used to detect listeners that are registered twice.
    ListenerId AddNotifyListener(int type, Listener listener, const void* owner = nullptr,
                                 std::source_location where = std::source_location::current());
    bool RemoveNotifyListener(int type, ListenerId id);
    const Notification& LastDelivered() const { return last_; }  // includes the one being delivered
    void RemoveQueued(const std::function<bool(const Notification&)>& matches);

    // Measures a delivery: the returned object is destroyed when all listeners have run. Set while frames are
    // being profiled.
    std::function<std::shared_ptr<void>(int type, size_t listeners)> measure;
    void StartDebug() { checksTwice_ = true; }
    void DeliverQueue();

  private:
    struct Entry {
        ListenerId id;
        Listener function;
        const void* owner;
        std::string where;
    };
    void Deliver(const Notification& notification);

    std::deque<Notification> queue_;
    Notification last_{};
    std::map<int, std::vector<std::shared_ptr<Entry>>> listeners_;
    ListenerId lastId_ = 0;
    bool checksTwice_ = false;
};

inline NotificationBus& NotifyDispatch = NotificationBus::Instance();
