// Handles that the player leaves the game for another program and comes back: a call, a message, a locked screen. Meanwhile no
// frame runs, nothing is drawn and no sound plays, because some systems kill a program that continues.
#pragma once
#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Presence {
  public:
    void Leave();
    void Return();
    void End(int result);  // the program's last action; on a phone it also ends the process
    bool IsAway() const { return isAway_; }

    // Handlers are called while the caller keeps the returned object. A phone may never bring the program back, so handlers of
    // OnLeave write everything to the disk that isn't there yet.
    std::shared_ptr<void> OnLeave(std::function<void()> handler);
    std::shared_ptr<void> OnReturn(std::function<void(double seconds)> handler);  // the time that the player was away

  private:
    template <class... T>
    struct Handlers {
        std::vector<std::weak_ptr<std::function<void(T...)>>> all;
        std::shared_ptr<void> Add(std::function<void(T...)> handler);
        void Call(T... values);
    };
    Handlers<> leaving_;
    Handlers<double> returning_;
    bool isAway_ = false;
    double left_ = 0;
};

Presence& ThePresence();

}  // namespace engine
