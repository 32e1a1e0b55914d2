// The player leaves for another program and comes back: a call, a message, a locked screen. Until he is back no frame runs,
// nothing is drawn and nothing sounds: some systems end a program that goes on.
#pragma once
#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Presence {
  public:
    void Leave();
    void Return();
    void End(int result);  // the last that a program does; on a phone it ends the process, too
    bool IsAway() const { return isAway_; }

    // While the caller keeps what it gets. A phone may never bring the program back: what isn't on the disk yet is written now.
    std::shared_ptr<void> OnLeave(std::function<void()> handler);
    std::shared_ptr<void> OnReturn(std::function<void(double seconds)> handler);  // that he was away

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
