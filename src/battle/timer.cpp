#include "battle/timer.h"

#include <utility>

namespace battle {

void TinyTimer::Stop() {
    if (queue_) queue_->Remove(*this);
}

void TinyTimer::Shift(double ms) {
    if (!queue_) return;
    start_ += ms;
    next_ += ms;
    queue_->RestoreOrder(*this);
}

void TinyTimerQueue::Start(TinyTimer& timer, double start, std::function<void()> callback, int calls,
                           double interval) {
    timer.Stop();
    timer.queue_ = this;
    timer.key_ = ++lastKey_;
    timer.start_ = timer.next_ = start;
    timer.interval_ = interval;
    timer.calls_ = calls;
    timer.made_ = 0;
    timer.callback_ = std::move(callback);
    heap_.push_back({start, timer.key_, &timer});
    SiftUp(heap_.size() - 1);
}

void TinyTimerQueue::CallOnceAt(double start, std::function<void()> callback) {
    auto* timer = new TinyTimer;
    timer->owned_ = true;
    Start(*timer, start, std::move(callback));
}

void TinyTimerQueue::RunDueTimers(double time) {
    while (!heap_.empty() && heap_.front().next <= time) Run(*heap_.front().timer, time);
}

void TinyTimerQueue::Run(TinyTimer& timer, double time) {
    // The callback may destroy the timer, so it is moved to a local variable while it runs.
    std::function<void()> callback = std::move(timer.callback_);
    running_ = &timer;
    while (timer.made_ < timer.calls_ && timer.start_ + timer.interval_ * timer.made_ <= time) {
        ++timer.made_;
        callback();
        if (running_ != &timer) return;
    }
    running_ = nullptr;
    if (timer.made_ >= timer.calls_) {
        Remove(timer);
        return;
    }
    timer.callback_ = std::move(callback);
    timer.next_ = timer.start_ + timer.interval_ * timer.made_;
    RestoreOrder(timer);
}

void TinyTimerQueue::Clear() {
    while (!heap_.empty()) Remove(*heap_.back().timer);
}

void TinyTimerQueue::Remove(TinyTimer& timer) {
    if (running_ == &timer) running_ = nullptr;
    const size_t place = timer.place_;
    const Entry last = heap_.back();
    heap_.pop_back();
    timer.queue_ = nullptr;
    if (last.timer != &timer) {
        Put(place, last);
        SiftUp(place);
        SiftDown(last.timer->place_);
    }
    if (timer.owned_) delete &timer;
}

void TinyTimerQueue::RestoreOrder(TinyTimer& timer) {
    heap_[timer.place_].next = timer.next_;
    SiftUp(timer.place_);
    SiftDown(timer.place_);
}

void TinyTimerQueue::Put(size_t place, const Entry& entry) {
    heap_[place] = entry;
    entry.timer->place_ = place;
}

void TinyTimerQueue::SiftUp(size_t place) {
    const Entry entry = heap_[place];
    for (; place > 0 && entry < heap_[(place - 1) / 2]; place = (place - 1) / 2)
        Put(place, heap_[(place - 1) / 2]);
    Put(place, entry);
}

void TinyTimerQueue::SiftDown(size_t place) {
    const Entry entry = heap_[place];
    for (size_t child; (child = 2 * place + 1) < heap_.size(); place = child) {
        if (child + 1 < heap_.size() && heap_[child + 1] < heap_[child]) ++child;
        if (!(heap_[child] < entry)) break;
        Put(place, heap_[child]);
    }
    Put(place, entry);
}

}  // namespace battle
