// Callbacks under event names. The frame sends "scenestack_EnterScene" when a change of scene has started.
#pragma once
#include <functional>
#include <map>
#include <string>

class EventRegistry {
  public:
    using Key = int;  // never 0
    Key RegisterListener(const std::string& event, std::function<void()> function) {
        listeners_[event][++lastKey_] = std::move(function);
        return lastKey_;
    }
    void UnRegisterListener(const std::string& event, Key key) { listeners_[event].erase(key); }
    void Execute(const std::string& event) {
        for (const auto& [key, function] : std::map(listeners_[event])) function();
    }

  private:
    std::map<std::string, std::map<Key, std::function<void()>>> listeners_;
    Key lastKey_ = 0;
};

inline EventRegistry EventHandler;
