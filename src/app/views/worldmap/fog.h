// How thick the fog over a map is, a point for each 32 × 32 of the map. It only ever clears.
#pragma once
#include "engine/pixels.h"

#include "base/geometry.h"

class Fog {
  public:
    static constexpr float tileSize = 32;

    explicit Fog(base::Size map);  // all of it
    void Read(const std::string& path);  // if there is such a picture of this size
    void Write(const std::string& path) const;

    struct Part {
        int x = 0, y = 0, width = 0, height = 0;  // from the upper left corner
    };
    Part Clear(base::Vec2 center, float diameter);  // what has changed
    bool Covers(base::Vec2 point) const;            // false outside of the map

    const engine::Pixels& Picture() const { return picture_; }
    engine::Pixels Cut(const Part& part) const {
        return picture_.Part(part.x, part.y, part.width, part.height);
    }

  private:
    float Left(base::Vec2 from) const;

    engine::Pixels picture_;  // black; its alpha is the thickness
    engine::Pixels brush_;    // its alpha is what a circle leaves
};

// A place where the fog clears in growing circles.
struct FogBrush {
    float eraseLen = 300, eraseTarget = 680;  // the next circle's diameter, and the largest
    std::optional<base::Vec2> center = {};
    std::function<void()> endFunc = nullptr;
    // The circle to clear now; none once it has grown to its target.
    std::optional<float> Step(base::Vec2 at);
};
