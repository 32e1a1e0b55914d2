// Pauses the game while the player is away from it, for example during a phone call or while the screen is
// locked. No frame runs, nothing is drawn and no sound plays, because some systems kill a program that keeps
// running in the background.
#pragma once
#include <functional>
#include <memory>
#include <vector>

namespace engine {

class AppLifecycle {
  public:
    void Leave();
    void Return();
    void End(int result);  // the program's last action; on a phone it also ends the process
    bool IsAway() const { return isAway_; }

    // Handlers are called while the caller keeps the returned object. The system might end the program while
    // the player is away, so handlers of OnLeave must save everything that isn't on the disk yet.
    [[nodiscard]] std::shared_ptr<void> OnLeave(std::function<void()> handler);
    // `seconds`: the time that the player was away.
    [[nodiscard]] std::shared_ptr<void> OnReturn(std::function<void(double seconds)> handler);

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

AppLifecycle& TheAppLifecycle();

}  // namespace engine
