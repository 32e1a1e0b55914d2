// Opens the developer console over the running scene, also by three taps in a row with four fingers on a test server. An
// open console follows the player from scene to scene.
#pragma once
#include <memory>
#include <set>

#include "packages/mvc/viewclass.h"

namespace engine {
struct TouchListener;
}

class DevConsoleGate {
  public:
    static DevConsoleGate& Instance();

    void Start();  // keeps printed lines and watches for the gesture
    bool IsOpen() const { return view_ != nullptr; }
    void Open();
    void Close();

  private:
    void Ended(int id);
    void Cancelled(int id);

    ViewPtr view_;
    std::shared_ptr<engine::TouchListener> listener_;
    std::set<int> down_;
    size_t most_ = 0;  // fingers down at once since the last moment none was
    int taps_ = 0;  // with four fingers, in a row
};

inline DevConsoleGate& DevConsole = DevConsoleGate::Instance();
