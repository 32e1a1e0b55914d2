// A light that runs around a ring of slots, slows down and stops on the slot that the server chose.
#pragma once
#include <functional>

class WheelSpin {
  public:
    static constexpr int slots = 14;
    explicit WheelSpin(int start) : slot_(start) {}

    void SetResult(int slot) { result_ = slot; }
    int Result() const { return result_; }  // 0 until it is known
    // Moves the light to the next slot when it is time. Returns that slot, or 0.
    int AdvanceToNextSlot(double elapsed);
    bool HasStopped() const { return stopped_; }

  private:
    int slot_, result_ = 0, steps_ = 0;
    double wait_ = 0;
    bool slows_ = false, stopped_ = false;
};
