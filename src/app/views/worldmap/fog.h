// The fog over a map: one pixel for each 32 × 32 units of the map, which holds the fog's thickness. Cleared
// fog never comes back.
#pragma once
#include "engine/pixels.h"

#include "base/geometry.h"

class Fog {
  public:
    static constexpr float tileSize = 32;

    explicit Fog(base::Size map);  // covers the whole map
    void Read(const std::string& path);  // does nothing if the file doesn't exist or has another size
    void Write(const std::string& path) const;

    struct Part {
        int x = 0, y = 0, width = 0, height = 0;  // in pixels, from the upper left corner
    };
    Part Clear(base::Vec2 center, float diameter);  // returns the part that has changed
    bool Covers(base::Vec2 point) const;            // false outside of the map

    const engine::Pixels& Picture() const { return picture_; }
    engine::Pixels PixelsOf(const Part& part) const {
        return picture_.Part(part.x, part.y, part.width, part.height);
    }

  private:
    float RemainingFogShare(base::Vec2 from) const;

    engine::Pixels picture_;  // black; alpha is the fog's thickness
    engine::Pixels brush_;  // alpha is the share of the fog that a circle leaves
};

// A place where the fog clears in growing circles.
struct FogBrush {
    float eraseLen = 300, eraseTarget = 680;  // diameters of the next circle and of the largest one
    std::optional<base::Vec2> center = {};
    std::function<void()> endFunc = nullptr;
    // Returns the diameter of the circle to clear now, or nothing after the largest one.
    std::optional<float> Step(base::Vec2 at);
};
