#include "engine/shapes.h"

namespace engine {
namespace {

float CrossProduct(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

bool Inside(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
    return CrossProduct(a, b, p) >= 0 && CrossProduct(b, c, p) >= 0 && CrossProduct(c, a, p) >= 0;
}

// Cuts off corners that contain no other point (ears), until a triangle is left.
// Returns indices into `points`.
std::vector<uint16_t> Triangulate(const std::vector<Vec2>& points) {
    std::vector<uint16_t> left(points.size()), out;
    float area = 0;
    for (size_t i = 0; i < points.size(); ++i) {
        left[i] = static_cast<uint16_t>(i);
        const Vec2 &a = points[i], &b = points[(i + 1) % points.size()];
        area += a.x * b.y - b.x * a.y;
    }
    if (area < 0) std::reverse(left.begin(), left.end());
    size_t at = 0, misses = 0;
    while (left.size() > 2 && misses <= left.size()) {
        size_t n = left.size();
        uint16_t a = left[at % n], b = left[(at + 1) % n], c = left[(at + 2) % n];
        bool ear = CrossProduct(points[a], points[b], points[c]) > 0;
        for (size_t i = 0; ear && i < n; ++i)
            if (left[i] != a && left[i] != b && left[i] != c &&
                Inside(points[left[i]], points[a], points[b], points[c]))
                ear = false;
        // When no ear is left (points on one line), any corner is cut off.
        if (!ear && misses++ < n) {
            at = (at + 1) % n;
            continue;
        }
        out.insert(out.end(), {a, b, c});
        left.erase(left.begin() + static_cast<long>((at + 1) % n));
        misses = 0;
        at %= left.size();
    }
    return out;
}

}  // namespace

void Shapes::Clear() { parts_.clear(); }

Shapes::Part& Shapes::PartWithRoom(size_t vertices) {
    if (parts_.empty() || parts_.back().vertices.size() + vertices > 60000) parts_.emplace_back();
    return parts_.back();
}

void Shapes::AddPolygon(const std::vector<Vec2>& points, Color fill, float outline, Color outlineColor) {
    if (points.size() >= 3 && fill.a > 0) {
        Part& part = PartWithRoom(points.size());
        auto first = static_cast<uint16_t>(part.vertices.size());
        for (Vec2 point : points) part.vertices.push_back({point, {}, fill});
        for (uint16_t index : Triangulate(points))
            part.indices.push_back(static_cast<uint16_t>(first + index));
    }
    if (outline > 0 && points.size() >= 2) AddOutline(points, outline, outlineColor);
}

// Adds the outline of a polygon, with mitred corners. Very sharp corners are cut off.
void Shapes::AddOutline(const std::vector<Vec2>& points, float width, Color color) {
    size_t count = points.size();
    Part& part = PartWithRoom(count * 2);
    auto first = static_cast<uint16_t>(part.vertices.size());
    auto normal = [](Vec2 from, Vec2 to) {
        Vec2 way = to - from;
        float length = std::max(way.Length(), 1e-6f);
        return Vec2{-way.y / length, way.x / length};
    };
    for (size_t i = 0; i < count; ++i) {
        Vec2 before = normal(points[(i + count - 1) % count], points[i]),
             after = normal(points[i], points[(i + 1) % count]);
        Vec2 middle = before + after;
        float square = middle.x * middle.x + middle.y * middle.y;
        Vec2 reach = middle * (width / std::max(square, 0.5f));
        part.vertices.push_back({points[i] + reach, {}, color});
        part.vertices.push_back({points[i] - reach, {}, color});
    }
    part.rims.push_back({first, count, width});
    for (size_t i = 0; i < count; ++i) {
        auto a = static_cast<uint16_t>(first + i * 2), b = static_cast<uint16_t>(first + (i + 1) % count * 2);
        for (int index : {a + 0, a + 1, b + 0, b + 0, a + 1, b + 1})
            part.indices.push_back(static_cast<uint16_t>(index));
    }
}

void Shapes::AddBox(const Rect& box, Color fill, float outline, Color outlineColor) {
    AddPolygon({{box.x, box.y}, {box.Right(), box.y}, {box.Right(), box.Top()}, {box.x, box.Top()}}, fill,
               outline, outlineColor);
}

void Shapes::AddCircle(Vec2 center, float radius, Color fill, float outline, Color outlineColor) {
    int count = std::clamp(static_cast<int>(radius), 12, 72);
    std::vector<Vec2> points;
    for (int i = 0; i < count; ++i) {
        float angle = static_cast<float>(i) * 2 * static_cast<float>(M_PI) / static_cast<float>(count);
        points.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    AddPolygon(points, fill, outline, outlineColor);
}

void Shapes::AddLine(Vec2 from, Vec2 to, float width, Color color) {
    Vec2 way = to - from;
    float length = way.Length();
    if (length <= 0) return;
    Vec2 side = Vec2{-way.y, way.x} * (width / 2 / length);
    AddPolygon({from + side, from - side, to - side, to + side}, color);
}

void Shapes::Draw(Renderer& renderer) {
    Color tint = Tint();
    const float pixel = 1 / std::max(renderer.PixelsPerUnit(), 1e-6f);
    for (const Part& part : parts_) {
        const bool isThin = std::ranges::any_of(part.rims, [&](const Rim& rim) { return rim.width < pixel; });
        if (tint == Color{} && !isThin) {
            renderer.DrawTriangles(nullptr, part.vertices, part.indices);
            continue;
        }
        std::vector<Vertex> vertices = part.vertices;
        for (const Rim& rim : part.rims)
            for (size_t i = rim.first; rim.width < pixel && i < rim.first + rim.pairs * 2; i += 2) {
                Vec2 &a = vertices[i].position, &b = vertices[i + 1].position;
                const Vec2 more = (a - b) * ((pixel / rim.width - 1) / 2);
                a = a + more, b = b - more;
            }
        for (Vertex& vertex : vertices) {
            Color& c = vertex.color;
            c = {static_cast<uint8_t>(c.r * tint.r / 255), static_cast<uint8_t>(c.g * tint.g / 255),
                 static_cast<uint8_t>(c.b * tint.b / 255), c.a};
        }
        renderer.DrawTriangles(nullptr, vertices, part.indices);
    }
}

void Shapes::CopyFrom(const Node& other) {
    Node::CopyFrom(other);
    parts_ = static_cast<const Shapes&>(other).parts_;
}

void DrawPolygon(Renderer& renderer, const std::vector<Vec2>& points) {
    std::vector<Vertex> vertices;
    for (Vec2 point : points) vertices.push_back({point, {}, {}});
    renderer.DrawTriangles(nullptr, vertices, Triangulate(points));
}

}  // namespace engine
