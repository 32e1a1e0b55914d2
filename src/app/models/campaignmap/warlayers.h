// Developers can hide layers of the war map; the game shows all of them.
#pragma once
#include <cstdint>
#include <optional>

namespace WarLayer {
enum : int64_t { Bars = 1, Obstacles = 2, Roads = 4, Cities = 8 };
}
inline std::optional<int64_t>& ShownWarLayers() {
    static std::optional<int64_t> shown;
    return shown;
}
inline bool IsWarLayerShown(int64_t layer) { return !ShownWarLayers() || *ShownWarLayers() & layer; }
