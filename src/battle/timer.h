// Timers on a battle's clock, in whole milliseconds.
#pragma once
#include <cstdint>
#include <functional>
#include <vector>

namespace battle {

class TinyTimerQueue;

constexpr int endless = 1 << 30;  // number of calls of a timer that never ends

// A timer that belongs to the code that uses it. The destructor removes it from its queue.
class TinyTimer {
  public:
    TinyTimer() {}
    ~TinyTimer() { Stop(); }
    TinyTimer(const TinyTimer&) = delete;
    TinyTimer& operator=(const TinyTimer&) = delete;

    bool IsRunning() const { return queue_; }
    double NextTime() const { return next_; }
    void Stop();
    // Moves the start, and with it every remaining call.
    void Shift(double ms);

  private:
    friend class TinyTimerQueue;
    TinyTimerQueue* queue_ = nullptr;
    size_t place_ = 0;
    uint64_t key_ = 0;  // rises with each start; timers that are due at the same time run in this order
    double start_ = 0, next_ = 0, interval_ = 1;
    int calls_ = 0, made_ = 0;
    bool owned_ = false;  // the queue deletes it
    std::function<void()> callback_;
};

class TinyTimerQueue {
  public:
    TinyTimerQueue() {}
    ~TinyTimerQueue() { Clear(); }
    TinyTimerQueue(const TinyTimerQueue&) = delete;
    TinyTimerQueue& operator=(const TinyTimerQueue&) = delete;

    // Calls first at `start`, then every `interval` ms, `calls` times in all. Restarts a running timer.
    void Start(TinyTimer& timer, double start, std::function<void()> callback, int calls = 1,
               double interval = 1);
    // Calls the function once, at `start`. The call can't be cancelled.
    void CallOnceAt(double start, std::function<void()> callback);

    // Runs all due timers. A timer that is several intervals behind makes up all missed calls before the next
    // timer runs.
    void RunDueTimers(double time);
    void Clear();
    size_t Size() const { return heap_.size(); }

  private:
    friend class TinyTimer;
    struct Entry {
        double next;
        uint64_t key;
        TinyTimer* timer;
        bool operator<(const Entry& other) const {
            return next != other.next ? next < other.next : key < other.key;
        }
    };
    void Run(TinyTimer& timer, double time);
    void Put(size_t place, const Entry& entry);
    void SiftUp(size_t place);
    void SiftDown(size_t place);
    void Remove(TinyTimer& timer);
    void RestoreOrder(TinyTimer& timer);

    std::vector<Entry> heap_;
    uint64_t lastKey_ = 0;
    // The timer whose callback is running. Reset when the callback stops or restarts that timer.
    TinyTimer* running_ = nullptr;
};

}  // namespace battle
