// The fingers on a map, for cameras: where each began and where it is now.
#pragma once
#include <map>

#include "engine/touch.h"

class Fingers {
  public:
    void Down(const engine::Touch& touch) {
        fingers_[touch.id] = {touch.position, touch.position};
        ResetStartPoints();
    }
    void Move(const engine::Touch& touch) {
        if (auto finger = fingers_.find(touch.id); finger != fingers_.end())
            finger->second.now = touch.position;
    }
    // Forgets a finger that was lifted. The start points of the others are reset, so that the map doesn't
    // jump.
    void Up(const engine::Touch& touch) {
        fingers_.erase(touch.id);
        ResetStartPoints();
    }
    void Clear() { fingers_.clear(); }
    int Count() const { return static_cast<int>(fingers_.size()); }

    base::Vec2 Movement() const;  // movement of one finger, or of the middle between two
    float PinchFactor() const;  // distance of two fingers, relative to that at their start; 1 for one finger
    // The point of the map that must be in the middle of the screen after a change of the scale, so that the
    // same points of the map stay under the fingers.
    base::Vec2 CenterAfterPinch(base::Vec2 point, float scaleThen, float scaleNow,
                                base::Vec2 screenCenter) const;

  private:
    struct Finger {
        base::Vec2 start, now;
    };
    base::Vec2 Middle(base::Vec2 Finger::* place) const;
    void ResetStartPoints() {
        for (auto& [id, finger] : fingers_) finger.start = finger.now;
    }
    std::map<int, Finger> fingers_;
};
