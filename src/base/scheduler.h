// Recurring and delayed work, independent of scenes and nodes.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace base {

class Scheduler {
  public:
    using Id = uint64_t;  // 0 is never used

    Scheduler();
    ~Scheduler();

    // Runs the function every `interval` seconds of frame time, or once a frame if `interval` is 0. If it is
    // shorter than a frame, the function runs several times per frame. The first run is in the next frame at
    // the earliest. The function gets the time since its last run.
    Id Every(double interval, std::function<void(double elapsed)> function);
    // Runs the function once, in the first frame in which the summed frame times reach the delay.
    Id Once(double delay, std::function<void()> function);
    void Cancel(Id id);  // also from inside the function itself; an unknown id does nothing
    bool Has(Id id) const;
    size_t Count() const;

    void Advance(double elapsed);  // called by the main loop once a frame

  private:
    struct Entry;
    std::vector<std::shared_ptr<Entry>> entries_;
    Id last_ = 0;
};

// The game thread's scheduler. The main loop advances it once a frame.
Scheduler& TheScheduler();

// Runs a function on the game thread at the start of the next frame. May be called from any thread.
void PostToMainThread(std::function<void()> work);
void RunPostedWork();  // called by the main loop

}  // namespace base
