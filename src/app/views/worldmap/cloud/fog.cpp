#include "app/views/worldmap/cloud/fog.h"

#include <filesystem>

using base::Vec2;

namespace {

constexpr float smallest = 300;

// What a circle leaves of the fog, by the distance from its middle as a share of its radius.
float Left(float distance) {
    constexpr float clear = 0.7f;
    const float share = std::clamp((distance - clear) / (1 - clear), 0.f, 1.f);
    return share * share * (3 - 2 * share);
}

}  // namespace

Fog::Fog(base::Size map)
    : picture_(static_cast<int>(std::ceil(map.width / tileSize)),
               static_cast<int>(std::ceil(map.height / tileSize))) {
    for (size_t i = 3; i < picture_.pixels.size(); i += 4) picture_.pixels[i] = 255;
}

bool Fog::Read(const std::string& path) {
    if (!std::filesystem::exists(path)) return false;
    const engine::Pixels saved = engine::ReadPixels(path);
    if (saved.width != picture_.width || saved.height != picture_.height) return false;
    for (size_t i = 3; i < picture_.pixels.size(); i += 4) picture_.pixels[i] = saved.pixels[i];
    return true;
}

void Fog::Write(const std::string& path) const {
    const std::string part = path + ".part";
    engine::WritePng(picture_, part);
    std::filesystem::rename(part, path);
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
            uint8_t& thickness = picture_.At(x, y)[3];
            const float distance = at.Distance({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
            thickness = static_cast<uint8_t>(static_cast<float>(thickness) * Left(distance / radius));
        }
    return {left, top, right - left, bottom - top};
}

engine::Pixels Fog::Cut(const Part& part) const {
    engine::Pixels cut(part.width, part.height);
    for (int y = 0; y < part.height; ++y)
        std::copy_n(picture_.At(part.x, part.y + y), static_cast<size_t>(part.width) * 4, cut.At(0, y));
    return cut;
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
    if (eraseLen > eraseTarget) return {};
    const float size = eraseLen;
    eraseLen = std::floor(eraseLen * 1.1f);
    return size;
}
