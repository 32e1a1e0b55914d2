#include "base/clock.h"

#include <ctime>

namespace base {
namespace {
double Read(clockid_t id) {
    timespec now{};
    clock_gettime(id, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}
Clock deviceClock;
Clock* current = &deviceClock;
}  // namespace

double Clock::DeviceTime() { return Read(CLOCK_REALTIME); }
double Clock::MonotonicTime() { return Read(CLOCK_MONOTONIC); }
double Clock::ProcessorTime() { return Read(CLOCK_PROCESS_CPUTIME_ID); }
double Clock::ThreadTime() { return Read(CLOCK_THREAD_CPUTIME_ID); }

Clock& TheClock() { return *current; }
void SetClock(Clock* clock) { current = clock ? clock : &deviceClock; }

}  // namespace base
