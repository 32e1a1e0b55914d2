#include "app/views/worldmap/fog.h"

#include <filesystem>

#include "base/log.h"

using base::Vec2;

namespace {

constexpr float smallest = 300;
// Fog thinner than `faintest` is invisible and counts as clear.
constexpr uint8_t thickest = 255, faintest = 16;

engine::Pixels LoadBrush() {
    try {
        return engine::ReadPixels("cloud.png");
    } catch (const std::exception& error) {  // without the picture each circle clears completely
        printFlaw("%s", error.what());
        return {};
    }
}

}  // namespace

Fog::Fog(base::Size map)
    : picture_(static_cast<int>(std::ceil(map.width / tileSize)),
               static_cast<int>(std::ceil(map.height / tileSize))),
      brush_(LoadBrush()) {
    for (size_t alpha = 3; alpha < picture_.pixels.size(); alpha += 4) picture_.pixels[alpha] = thickest;
}

void Fog::Read(const std::string& path) {
    if (!std::filesystem::exists(path)) return;
    const engine::Pixels saved = engine::ReadPixels(path);
    if (saved.width != picture_.width || saved.height != picture_.height) return;
    for (size_t alpha = 3; alpha < picture_.pixels.size(); alpha += 4)
        picture_.pixels[alpha] = saved.pixels[alpha];
}

void Fog::Write(const std::string& path) const { engine::WritePng(picture_, path); }

// The share of the fog that remains at a point after a circle was cleared. `from` is the distance from the
// circle's center, in diameters.
float Fog::RemainingFogShare(Vec2 from) const {
    if (std::max(std::abs(from.x), std::abs(from.y)) >= 0.5f) return 1;
    if (!brush_) return from.Length() < 0.5f ? 0 : 1;
    const float x = (from.x + 0.5f) * static_cast<float>(brush_.width) - 0.5f,
                y = (from.y + 0.5f) * static_cast<float>(brush_.height) - 0.5f, column = std::floor(x),
                row = std::floor(y);
    const auto alpha = [&](float across, float down) {
        return static_cast<float>(brush_.At(std::clamp(static_cast<int>(across), 0, brush_.width - 1),
                                            std::clamp(static_cast<int>(down), 0, brush_.height - 1))[3]);
    };
    const float above = std::lerp(alpha(column, row), alpha(column + 1, row), x - column),
                below = std::lerp(alpha(column, row + 1), alpha(column + 1, row + 1), x - column);
    return std::lerp(above, below, y - row) / 255;
}

Fog::Part Fog::Clear(Vec2 center, float diameter) {
    const Vec2 at{std::floor(center.x / tileSize) + 0.5f,
                  static_cast<float>(picture_.height) - std::floor(center.y / tileSize) - 0.5f};
    const float radius = diameter / tileSize / 2;
    auto cell = [](float place, int count) {
        return std::clamp(static_cast<int>(std::floor(place)), 0, count);
    };
    const int left = cell(at.x - radius, picture_.width), right = cell(at.x + radius + 1, picture_.width);
    const int top = cell(at.y - radius, picture_.height), bottom = cell(at.y + radius + 1, picture_.height);
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x) {
            const Vec2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            uint8_t& thickness = picture_.At(x, y)[3];
            const float rest =
                static_cast<float>(thickness) * RemainingFogShare((middle - at) / (2 * radius));
            thickness = rest < faintest ? 0 : static_cast<uint8_t>(rest);
        }
    return {left, top, right - left, bottom - top};
}

bool Fog::Covers(Vec2 point) const {
    const int x = static_cast<int>(std::floor(point.x / tileSize)),
              row = static_cast<int>(std::floor(point.y / tileSize));
    if (x < 0 || row < 0 || x >= picture_.width || row >= picture_.height) return false;
    return picture_.At(x, picture_.height - 1 - row)[3] > 0;
}

std::optional<float> FogBrush::Step(Vec2 at) {
    if (center != at) {
        eraseLen = std::max(std::floor(eraseLen * 0.9f), smallest);
        center = at;
    }
    if (eraseLen > eraseTarget || eraseLen < 1) return {};
    const float size = eraseLen, next = std::floor(size * 1.1f);
    eraseLen = next > size ? next : eraseTarget + 1;  // a circle that is too small to grow is the last one
    return size;
}
