// The only place where the program reads the time. Tests replace the clock and advance it by hand.
#pragma once

namespace base {

class Clock {
  public:
    virtual ~Clock() = default;
    virtual double DeviceTime();     // seconds since 1970 according to the device
    virtual double MonotonicTime();  // seconds that never go backwards
    virtual double ProcessorTime();  // seconds of processor time that this process used
    double ThreadTime();             // seconds of processor time that the calling thread used
};

// The current clock, never null. SetClock doesn't take ownership.
Clock& TheClock();
void SetClock(Clock* clock);  // nullptr restores the device's clock

// Stands still until it is advanced. Processor time still runs, since it measures real work.
class ManualClock : public Clock {
  public:
    explicit ManualClock(double device = 1700000000) : device_(device) {}
    double DeviceTime() override { return device_; }
    double MonotonicTime() override { return monotonic_; }
    void Advance(double seconds) {
        device_ += seconds;
        monotonic_ += seconds;
    }
    void SetDeviceTime(double seconds) { device_ = seconds; }  // as if the player changed the device's time

  private:
    double device_, monotonic_ = 0;
};

}  // namespace base
