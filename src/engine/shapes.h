#pragma once
#include "engine/node.h"
#include "engine/renderer.h"

namespace engine {

// Filled shapes, outlines and lines in plain colours, in the order in which they were added.
class Shapes : public Node {
  public:
    void Clear();
    // The polygon must not cross itself. The outline is centred on its edge, and at least one pixel wide.
    void AddPolygon(const std::vector<Vec2>& points, Color fill, float outline = 0, Color outlineColor = {});
    void AddBox(const Rect& box, Color fill, float outline = 0, Color outlineColor = {});
    void AddCircle(Vec2 center, float radius, Color fill, float outline = 0, Color outlineColor = {});
    void AddLine(Vec2 from, Vec2 to, float width, Color color);
    void Draw(Renderer& renderer) override;

  protected:
    NodePtr MakeEmptyCopy() const override { return New<Shapes>(); }
    void CopyFrom(const Node& other) override;

  private:
    void AddOutline(const std::vector<Vec2>& points, float width, Color color);

    struct Rim {  // vertices in pairs, on both sides of an edge
        size_t first, pairs;
        float width;
    };
    // The shapes are divided into parts that are small enough for one draw call.
    struct Part {
        std::vector<Vertex> vertices;
        std::vector<uint16_t> indices;
        std::vector<Rim> rims;
    };
    std::vector<Part> parts_;
    Part& PartWithRoom(size_t vertices);
};

// Draws a white polygon, which must not cross itself.
void DrawPolygon(Renderer& renderer, const std::vector<Vec2>& points);

}  // namespace engine
