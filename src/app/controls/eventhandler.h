// Callbacks by event name. "scenestack_EnterScene" is sent when a change of scenes has started.
#pragma once
#include <map>
#include <string>

#include "base/kept.h"
#include "script/value.h"

class EventRegistry {
  public:
    using Key = int;  // never 0
    using Listener = Kept<void(script::Args)>;

    Key RegisterListener(const std::string& event, Listener listener) {
        listeners_[event][++lastKey_] = std::move(listener);
        return lastKey_;
    }
    Key RegisterListener(const std::string& event, Kept<void()> listener) {
        return RegisterListener(event, [listener = std::move(listener)](script::Args) { listener(); });
    }
    void UnRegisterListener(const std::string& event, Key key) { listeners_[event].erase(key); }
    void Execute(const std::string& event, script::Args args = {nullptr, 0}) {
        for (const auto& [key, listener] : std::map(listeners_[event])) listener(args);
    }

  private:
    std::map<std::string, std::map<Key, Listener>> listeners_;
    Key lastKey_ = 0;
};

inline EventRegistry EventHandler;
