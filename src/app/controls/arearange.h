// The range of a large map's squares that are in the camera's view, both ends included.
#pragma once
#include <cmath>

#include "app/controls/mapcamera.h"
#include "engine/engine.h"

struct AreaRange {
    int left = 0, bottom = 0, right = -1, top = -1;
    bool operator==(const AreaRange&) const = default;
    bool Has(int x, int y) const { return x >= left && x <= right && y >= bottom && y <= top; }

    static AreaRange Covering(const base::Rect& part, float square) {
        auto index = [square](float at) { return static_cast<int>(std::floor(at / square)); };
        return {index(part.x), index(part.y), index(part.x + part.width), index(part.y + part.height)};
    }

    // Calls the function for each square of this range that isn't in the other one.
    template <class F>
    void ForEachOutside(const AreaRange& other, F function) const {
        for (int x = left; x <= right; ++x)
            for (int y = bottom; y <= top; ++y)
                if (!other.Has(x, y)) function(x, y);
    }
};

// The part of the map that the camera shows, in map units.
inline base::Rect VisibleMapArea(const CameraViewPort& view) {
    const base::Size screen = engine::TheEngine().VisibleSize() * (1 / view.scale);
    return {view.pos.x - screen.width / 2, view.pos.y - screen.height / 2, screen.width, screen.height};
}
