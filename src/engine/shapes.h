#pragma once
#include "engine/node.h"
#include "engine/renderer.h"

namespace engine {

// Filled shapes, outlines and lines in plain colours, in the order in which they were added.
class Shapes : public Node {
  public:
    void Clear();
    // Any polygon that doesn't cross itself; an outline lies half inside and half outside of its edge, and is a pixel wide at least.
    void AddPolygon(const std::vector<Vec2>& points, Color fill, float outline = 0, Color outlineColor = {});
    void AddBox(const Rect& box, Color fill, float outline = 0, Color outlineColor = {});
    void AddCircle(Vec2 center, float radius, Color fill, float outline = 0, Color outlineColor = {});
    void AddLine(Vec2 from, Vec2 to, float width, Color color);
    void Draw(Renderer& renderer) override;

  protected:
    NodePtr Blank() const override { return New<Shapes>(); }
    void CopyFrom(const Node& other) override;

  private:
    void Outline(const std::vector<Vec2>& points, float width, Color color);

    struct Rim {  // vertices in pairs, on both sides of an edge
        size_t first, pairs;
        float width;
    };
    // Parts that stay below what one call can draw.
    struct Part {
        std::vector<Vertex> vertices;
        std::vector<uint16_t> indices;
        std::vector<Rim> rims;
    };
    std::vector<Part> parts_;
    Part& Room(size_t vertices);
};

// Any that doesn't cross itself, in white.
void DrawPolygon(Renderer& renderer, const std::vector<Vec2>& points);

}  // namespace engine
