// The only place that reads a clock. A test replaces it and steps time by hand.
#pragma once

namespace base {

class Clock {
  public:
    virtual ~Clock() = default;
    virtual double Device();     // seconds since 1970 as the device believes
    virtual double Monotonic();  // seconds that never go back
    virtual double Processor();  // seconds of processor time that this process used
    double Thread();             // ... and the calling thread alone
};

// Never null. Replacing it returns nothing: the caller keeps both alive.
Clock& TheClock();
void SetClock(Clock* clock);  // nullptr: the device's own again

// Stands still until told. Processor time goes on, since it measures work really done.
class ManualClock : public Clock {
  public:
    explicit ManualClock(double device = 1700000000) : device_(device) {}
    double Device() override { return device_; }
    double Monotonic() override { return monotonic_; }
    void Advance(double seconds) {
        device_ += seconds;
        monotonic_ += seconds;
    }
    void SetDevice(double seconds) { device_ = seconds; }  // the player changes the device's time

  private:
    double device_, monotonic_ = 0;
};

}  // namespace base
