#include "app/views/worldmap/fog.h"

#include <filesystem>

using base::Vec2;

namespace {

constexpr float smallest = 300;
constexpr uint8_t thickest = 255, faintest = 32;  // what is thinner can't be seen and has cleared
constexpr std::array<float, 3> deep{28, 44, 68}, bright{84, 118, 152};

// The same number from 0 to 1 for the same place.
float Grain(int x, int y) {
    uint32_t mixed = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u;
    mixed = (mixed ^ (mixed >> 13)) * 1274126177u;
    return static_cast<float>((mixed ^ (mixed >> 16)) & 0xffff) / 65535.f;
}

// Clouds `size` points wide.
float Cloud(int x, int y, int size) {
    auto soft = [](float share) { return share * share * (3 - 2 * share); };
    const float right = soft(static_cast<float>(x % size) / static_cast<float>(size)),
                down = soft(static_cast<float>(y % size) / static_cast<float>(size));
    const int column = x / size, row = y / size;
    return std::lerp(std::lerp(Grain(column, row), Grain(column + 1, row), right),
                     std::lerp(Grain(column, row + 1), Grain(column + 1, row + 1), right), down);
}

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
    for (int y = 0; y < picture_.height; ++y)
        for (int x = 0; x < picture_.width; ++x) Paint(x, y, thickest);
}

void Fog::Paint(int x, int y, uint8_t thickness) {
    if (thickness < faintest) thickness = 0;
    const float light = 0.65f * Cloud(x, y, 9) + 0.35f * Cloud(x, y, 4),
                share = static_cast<float>(thickness) / 255;
    uint8_t* pixel = picture_.At(x, y);
    for (size_t i = 0; i < 3; ++i)
        pixel[i] = static_cast<uint8_t>(std::lerp(deep[i], bright[i], light * light) * share);
    pixel[3] = thickness;
}

bool Fog::Read(const std::string& path) {
    if (!std::filesystem::exists(path)) return false;
    const engine::Pixels saved = engine::ReadPixels(path);
    if (saved.width != picture_.width || saved.height != picture_.height) return false;
    for (int y = 0; y < picture_.height; ++y)
        for (int x = 0; x < picture_.width; ++x) Paint(x, y, saved.At(x, y)[3]);
    return true;
}

void Fog::Write(const std::string& path) const {
    engine::Pixels black = picture_;
    for (size_t i = 0; i < black.pixels.size(); i += 4) std::fill_n(&black.pixels[i], 3, uint8_t{0});
    engine::WritePng(black, path);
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
            const float distance = at.Distance({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
            Paint(x, y,
                  static_cast<uint8_t>(static_cast<float>(picture_.At(x, y)[3]) * Left(distance / radius)));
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
    if (eraseLen > eraseTarget || eraseLen < 1) return {};
    const float size = eraseLen, next = std::floor(size * 1.1f);
    eraseLen = next > size ? next : eraseTarget + 1;  // one that can't grow has ended
    return size;
}
