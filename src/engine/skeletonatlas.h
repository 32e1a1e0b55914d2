// Where the parts of an exported skeleton lie in its picture, as "skeleton.atlas" tells it (both forms that tools write).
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
        std::optional<bool> isMultiplied;  // its colours with their opacity; the older form doesn't say
    };
    struct Region {
        base::Rect box;       // in the sheet, y from the top; of a turned one as it lies there
        base::Size whole;     // the part's own size, before empty edges were cut off
        base::Rect kept;      // what is left of it, y from the top
        int turn = 0;         // counter-clockwise: 90, 180 or 270 degrees
        int sheet = 0;
        base::Size sheetSize;
        base::Vec2 At(base::Vec2 share) const;  // 0 to 1 of the whole part, y from the top: the same place in the sheet, 0 to 1
    };

    explicit SkeletonAtlas(const std::string& text);  // throws when it lacks a size
    const Region* Find(const std::string& name) const;

    std::map<std::string, Region> regions;
    std::vector<Sheet> sheets;
};

}  // namespace engine
