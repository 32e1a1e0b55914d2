#include "base/scheduler.h"

#include <mutex>

#include "base/log.h"

namespace base {

struct Scheduler::Entry {
    Id id;
    double interval;
    std::function<void(double)> function;
    double waited = 0;
    bool fresh = true;  // added during the current frame
};

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

Scheduler::Id Scheduler::Every(double interval, std::function<void(double)> function) {
    entries_.push_back(std::make_shared<Entry>(Entry{++last_, interval, std::move(function)}));
    return last_;
}

Scheduler::Id Scheduler::Once(double delay, std::function<void()> function) {
    auto left = std::make_shared<double>(delay);
    auto own = std::make_shared<Id>(0);
    *own = Every(0, [this, left, own, function = std::move(function)](double elapsed) {
        *left -= elapsed;
        if (*left > 1e-9) return;  // rounding can leave the sum of frame times slightly below the delay
        auto call = function;
        Cancel(*own);
        call();
    });
    return *own;
}

void Scheduler::Cancel(Id id) {
    for (auto& entry : entries_)
        if (entry && entry->id == id) entry = nullptr;  // the slot is removed after the frame
}

bool Scheduler::Has(Id id) const {
    return std::any_of(entries_.begin(), entries_.end(),
                       [id](auto& entry) { return entry && entry->id == id; });
}

size_t Scheduler::Count() const {
    return entries_.size() - std::count(entries_.begin(), entries_.end(), nullptr);
}

void Scheduler::Advance(double elapsed) {
    for (auto& entry : entries_)
        if (entry) entry->fresh = false;
    for (size_t i = 0; i < entries_.size(); ++i) {
        std::shared_ptr<Entry> entry = entries_[i];
        if (!entry || entry->fresh) continue;
        entry->waited += elapsed;
        auto run = [&](double time) { RunGuarded("scheduler", [&] { entry->function(time); }); };
        if (entry->interval <= 0) {
            run(std::exchange(entry->waited, 0));
        } else {
            while (entry->waited >= entry->interval - 1e-9 && entries_[i] == entry) {
                entry->waited -= entry->interval;
                run(entry->interval);
            }
        }
    }
    std::erase(entries_, nullptr);
}

Scheduler& TheScheduler() {
    // Never destroyed: static objects may cancel their entries at exit.
    static auto* scheduler = new Scheduler;
    return *scheduler;
}

namespace {
std::mutex postMutex;
auto& posted = *new std::vector<std::function<void()>>;  // never destroyed: other threads may post at exit
}  // namespace

void PostToMainThread(std::function<void()> work) {
    std::lock_guard lock(postMutex);
    posted.push_back(std::move(work));
}

void RunPostedWork() {
    std::vector<std::function<void()>> work;
    {
        std::lock_guard lock(postMutex);
        work.swap(posted);
    }
    for (auto& function : work) RunGuarded("posted work", function);
}

}  // namespace base
