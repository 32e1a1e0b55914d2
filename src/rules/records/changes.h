// Hearing of changed records, and telling of changes that no record holds.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "rules/records/notifydispatch.h"

// Keys are record tags and event keys; none means every change. A notification calls the listener at most once, with one
// of the keys that changed and what changed under it.
using ChangeListener = std::function<void(const std::string& key, const Change& change)>;
using ListenKeys = std::vector<std::string>;

NotificationBus::Listener Heard(const ListenKeys& keys, ChangeListener listener);

// Lives for the whole run. What a node listens to ends with it: app/controls/listening.h.
void ListenPlayerDataChange(const ListenKeys& keys, ChangeListener listener);
void ListenPlayerDataChange(const ListenKeys& keys, std::function<void()> listener);

void DispatchPlayerDataChange(const std::string& key,
                              const script::Value& value = {});  // with the next frame
void DispatchPlayerDataChangeImmediately(const std::string& key);
void RemovePlayerDataChange(const std::string& key);  // withdraws what still waits
int TimesTold(const std::string& key);
