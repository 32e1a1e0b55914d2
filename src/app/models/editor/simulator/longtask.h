// Work that is too long for one frame, written as one function with pauses:
//
//     LongTask Tally(int amount) {
//         for (int i = 0; i < amount; ++i) { ...; co_await Pause(); }
//     }
//     RunInFrames(Tally(100));
//
// A function may await another one. Its parameters must be values, or objects that outlive it.
#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

class LongTask {
  public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    LongTask(LongTask&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    LongTask& operator=(LongTask&&) = delete;
    ~LongTask() {
        if (handle_) handle_.destroy();
    }

    bool Step();  // runs to the next pause; false when everything is done
    bool isStopped = false;

    bool await_ready() const noexcept { return false; }
    Handle await_suspend(std::coroutine_handle<> awaiting) noexcept;
    void await_resume() const;

  private:
    explicit LongTask(Handle handle) : handle_(handle) {}
    Handle handle_;
    std::coroutine_handle<> paused_;  // the innermost function, at its last pause
};

struct LongTask::promise_type {
    std::coroutine_handle<> awaiting;
    std::exception_ptr error;

    struct Ended {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) const noexcept {
            std::coroutine_handle<> next = ended.promise().awaiting;
            return next ? next : std::noop_coroutine();
        }
        void await_resume() const noexcept {}
    };
    LongTask get_return_object() { return LongTask(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    Ended final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { error = std::current_exception(); }
};

struct Pause {
    static inline std::coroutine_handle<> last;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> handle) const noexcept { last = handle; }
    void await_resume() const noexcept {}
};

inline LongTask::Handle LongTask::await_suspend(std::coroutine_handle<> awaiting) noexcept {
    handle_.promise().awaiting = awaiting;
    return handle_;
}
inline void LongTask::await_resume() const {
    if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
}

// Starts the work at once and continues it in each of the next frames for a moment, until it is done or
// throws. It continues when another page is chosen, and pauses while a battle is shown. The returned pointer
// expires at the end of the work.
std::weak_ptr<LongTask> RunInFrames(LongTask steps);
// Stops all running work at its next pause. Returns false if there is none.
bool StopRuns();
