// Repeats a button's action while it is held, with growing steps.
#pragma once
#include <utility>

class HeldSteps {
  public:
    void Begin(int direction) {
        direction_ = direction;
        repeats_ = 0;
        held_ = 0;
    }
    // Call when the button is released. Returns its direction, or 0 if none was held.
    int Release() { return std::exchange(direction_, 0); }
    bool HasRepeated() const { return repeats_ > 0; }

    template <class Step>
    void Advance(double elapsed, Step step) {
        constexpr double holdSeconds = 0.7, repeatSeconds = 0.11;
        if (direction_ == 0) return;
        held_ += elapsed;
        if (held_ <= holdSeconds) return;
        const int due = static_cast<int>((held_ - holdSeconds) / repeatSeconds) + 1;
        while (repeats_ < due && direction_ != 0) {
            ++repeats_;
            step(direction_ * (repeats_ / 3 + 1));
        }
    }

  private:
    int direction_ = 0, repeats_ = 0;
    double held_ = 0;
};
