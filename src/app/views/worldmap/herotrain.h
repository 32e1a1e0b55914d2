// The trail that the marker leaves, and the places along it of the heroes who follow.
#pragma once
#include <deque>

#include "base/geometry.h"

class HeroTrain {
  public:
    static constexpr int heroes = 4;
    static constexpr float spacing = 100;

    void Clear() { trail_.clear(); }
    void Pass(base::Vec2 point, base::Vec2 direction);
    struct Place {
        base::Vec2 point, direction;
    };
    Place Of(int hero) const;  // from 1; a short trail gathers them at its end, behind the marker
    size_t Length() const { return trail_.size(); }

  private:
    std::deque<Place> trail_;  // newest first, a step apart
    base::Vec2 last_;
    float walked_ = 0;  // since the newest one
};
