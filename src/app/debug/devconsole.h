// Opens the developer console over the current scene. On a test server, three consecutive taps with four
// fingers open it too. An open console stays open when the scene changes.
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

    void Start();  // starts to keep printed lines and to watch for the gesture
    bool IsOpen() const { return view_ != nullptr; }
    void Open();
    void Close();

  private:
    void OnTouchEnded(int id);
    void OnTouchCancelled(int id);

    ViewPtr view_;
    std::shared_ptr<engine::TouchListener> listener_;
    std::set<int> fingers_;
    size_t mostFingers_ = 0;  // highest number of simultaneous fingers since the last moment without touches
    int taps_ = 0;  // consecutive taps with four fingers
};

inline DevConsoleGate& DevConsole = DevConsoleGate::Instance();
