#include "engine/radialprogress.h"

namespace engine {

RadialProgress::RadialProgress(const Image& image) {
    SetPicture(image.GetPicture());
    SetSize(image.GetSize());
    SetTint(image.Tint());
    SetOpacity(image.Opacity());
}

void RadialProgress::Draw(Renderer& renderer) {
    if (!GetPicture() || percent_ <= 0) return;
    // The corners of the sector, from 0 to 1: the middle, the top, every corner of the picture
    // that is passed, and the end.
    std::vector<Vec2> points{{0.5f, 0.5f}, {0.5f, 1}};
    float turn = percent_ / 100;
    constexpr Vec2 corners[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
    for (int i = 0; i < 4; ++i)
        if (turn > 0.125f + static_cast<float>(i) * 0.25f) points.push_back(corners[i]);
    float angle = turn * 2 * static_cast<float>(M_PI), x = std::sin(angle), y = std::cos(angle);
    float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    points.push_back({0.5f + x * reach, 0.5f + y * reach});

    const Rect& uv = GetPicture()->uv;
    Size size = GetSize();
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    for (Vec2 point : points) {
        vertices.push_back({{point.x * size.width, point.y * size.height},
                            {uv.x + point.x * uv.width, uv.y + (1 - point.y) * uv.height},
                            Tint()});
    }
    for (size_t i = 2; i < points.size(); ++i)
        indices.insert(indices.end(), {0, static_cast<uint16_t>(i - 1), static_cast<uint16_t>(i)});
    renderer.DrawTriangles(GetPicture()->texture, vertices, indices);
}

const script::Methods* RadialProgress::ScriptMethods() const {
    constexpr auto fill = script::Method<&RadialProgress::SetPercentage>;
    static const script::Methods methods{{{"setPercent", fill}, {"setPercentage", fill}},
                                         Image::ScriptMethods()};
    return &methods;
}

void RadialProgress::CopyFrom(const Node& other) {
    Image::CopyFrom(other);
    percent_ = static_cast<const RadialProgress&>(other).percent_;
}

}  // namespace engine
