// The trail of the player's marker, and the places on it of the heroes who follow the marker.
#pragma once
#include <deque>

#include "base/geometry.h"

class HeroTrain {
  public:
    static constexpr int heroes = 4;
    static constexpr float spacing = 100;

    void Clear() { trail_.clear(); }
    void AddToTrail(base::Vec2 point, base::Vec2 direction);
    struct Place {
        base::Vec2 point, direction;
    };
    // `hero` counts from 1. If the trail is short, the remaining heroes stand together at its end, behind the
    // marker.
    Place PlaceOf(int hero) const;

  private:
    std::deque<Place> trail_;  // newest first, `step` apart
    base::Vec2 last_;
    float walked_ = 0;  // distance since the newest point
};
