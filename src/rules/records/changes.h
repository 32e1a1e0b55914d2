// Subscribing to record changes, and announcing changes that aren't stored in a record.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "rules/records/notifydispatch.h"

// Keys are record tags and event keys; an empty list matches every change. The listener is called at most
// once per notification, with the first of its keys that changed and the changes under that key.
using ChangeListener = std::function<void(const std::string& key, const Change& change)>;
using ListenKeys = std::vector<std::string>;

template <class Listener>  // takes what a ChangeListener takes
auto ListenerFor(const ListenKeys& keys, Listener listener) {
    return [keys, listener = std::move(listener)](const Notification& notification) {
        const ChangeSet& changes = *notification.changes;
        if (keys.empty()) return listener({}, {});
        for (const std::string& key : keys)
            if (auto change = changes.find(key); change != changes.end())
                return listener(key, change->second);
    };
}

// Adds a listener that is never removed. For listeners that are removed with a node, see
// app/controls/listening.h.
void ListenPlayerDataChange(const ListenKeys& keys,
                            Kept<void(const std::string& key, const Change& change)> listener);
void ListenPlayerDataChange(const ListenKeys& keys, Kept<void()> listener);

// Announces the change in the next frame.
void DispatchPlayerDataChange(const std::string& key, const script::Value& value = {});
void DispatchPlayerDataChangeImmediately(const std::string& key);
void RemovePlayerDataChange(const std::string& key);  // removes announcements that haven't been delivered yet
int TimesAnnounced(const std::string& key);
