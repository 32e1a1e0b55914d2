// Work that recurs, independent of scenes and nodes.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace base {

class Scheduler {
  public:
    using Id = uint64_t;  // 0 names nothing

    Scheduler();
    ~Scheduler();

    // Runs the function every `interval` seconds of frame time, or once a frame when it is 0. An interval shorter than
    // a frame runs several times in it. An entry added now first runs in the next frame. The function gets the time
    // since its last run.
    Id Every(double interval, std::function<void(double elapsed)> function);
    // Once, at the first frame at which the summed frame times reach the delay.
    Id Once(double delay, std::function<void()> function);
    void Cancel(Id id);  // also from inside the function itself; an unknown id does nothing
    bool Has(Id id) const;
    size_t Count() const;

    void Advance(double elapsed);  // the loop's, once a frame

  private:
    struct Entry;
    std::vector<std::shared_ptr<Entry>> entries_;
    Id last_ = 0;
};

// The game thread's. Whoever runs the program's loop advances it once a frame.
Scheduler& TheScheduler();

// Hands finished work of other threads to the game thread: run at the start of the next frame.
void Post(std::function<void()> work);
void RunPosted();  // the loop's

}  // namespace base
