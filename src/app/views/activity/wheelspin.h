// A light that runs round a ring of slots, slows down and stops on the one that the server chose.
#pragma once
#include <functional>

class WheelSpin {
  public:
    static constexpr int slots = 14;
    explicit WheelSpin(int start) : slot_(start) {}

    void SetResult(int slot) { result_ = slot; }
    int Result() const { return result_; }  // 0 until it is known
    // Lights the next slot when its time has come; gives it, or 0.
    int Advance(double elapsed);
    bool Stopped() const { return stopped_; }

  private:
    int slot_, result_ = 0, steps_ = 0;
    double wait_ = 0;
    bool slows_ = false, stopped_ = false;
};
