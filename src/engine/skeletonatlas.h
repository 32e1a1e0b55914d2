// The places of an exported skeleton's parts in its pictures, read from "skeleton.atlas" (both
// formats that tools write).
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/geometry.h"

namespace engine {

struct SkeletonAtlas {
    struct Sheet {
        std::string name;
        base::Size size;
        // Whether its colours are multiplied by alpha; the older format doesn't say.
        std::optional<bool> isPremultiplied;
    };
    struct Region {
        base::Rect box;       // in the sheet, y from the top; for a rotated part, its box as it lies there
        base::Size whole;     // the part's own size, before empty edges were cut off
        base::Rect kept;      // what is left of the part, y from the top
        int turn = 0;         // counter-clockwise: 90, 180 or 270 degrees
        int sheet = 0;
        base::Size sheetSize;
        // Converts a point of the whole part into one of the sheet; both from 0 to 1, y from the top.
        base::Vec2 At(base::Vec2 share) const;
    };

    explicit SkeletonAtlas(const std::string& text);  // throws when it lacks a size
    const Region* Find(const std::string& name) const;

    std::map<std::string, Region> regions;
    std::vector<Sheet> sheets;
};

}  // namespace engine
