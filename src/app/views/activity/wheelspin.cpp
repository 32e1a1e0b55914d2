#include "app/views/activity/wheelspin.h"

int WheelSpin::AdvanceToNextSlot(double elapsed) {
    constexpr int leastSteps = 24;
    constexpr double frame = 1.0 / 60, usual = 4 * frame;
    constexpr double slower[] = {0, 14 * frame, 9 * frame, 6 * frame};  // seconds, by remaining slots
    wait_ -= elapsed;
    if (stopped_ || wait_ > 0) return 0;
    int lit = slot_, left = (result_ - lit + slots) % slots;
    slows_ = slows_ || (result_ != 0 && steps_ > leastSteps && left == 3);
    stopped_ = slows_ && left == 0;
    wait_ += slows_ ? slower[left] : usual;
    slot_ = lit % slots + 1;
    ++steps_;
    return lit;
}
