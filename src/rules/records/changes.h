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

NotificationBus::Listener ListenerFor(const ListenKeys& keys, ChangeListener listener);

// Adds a listener that is never removed. For listeners that are removed with a node, see
// app/controls/listening.h.
void ListenPlayerDataChange(const ListenKeys& keys, ChangeListener listener);
void ListenPlayerDataChange(const ListenKeys& keys, std::function<void()> listener);

// Announces the change in the next frame.
void DispatchPlayerDataChange(const std::string& key, const script::Value& value = {});
void DispatchPlayerDataChangeImmediately(const std::string& key);
void RemovePlayerDataChange(const std::string& key);  // removes announcements that haven't been delivered yet
int TimesAnnounced(const std::string& key);
