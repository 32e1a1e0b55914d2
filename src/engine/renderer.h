// Batches what nodes draw into as few draw calls as the order allows.
#pragma once
#include <functional>
#include <memory>
#include <span>

#include "engine/affine.h"

namespace engine {

class Program;  // a shader program, program.h
class Texture;  // texture.h

struct Vertex {
    base::Vec2 position;  // in the node's own space
    base::Vec2 uv;        // 0 to 1, v downwards from the picture's top
    base::Color color;    // not yet multiplied with the node's opacity
};

enum class Blend : uint8_t { Normal, Add, Multiply, None };

class Renderer {
  public:
    Renderer();
    ~Renderer();

    // Starts to draw an area of `space` design units on `width` times `height` pixels of the current target.
    void Begin(base::Size space, int width, int height);
    void Resume();  // sets the graphics state again after other code has drawn between Begin and End
    void End();

    // What the visited node inherits.
    struct State {
        Affine transform;  // converts to the target's space
        uint8_t opacity = 255;
        bool cascade = false;  // whether children inherit this opacity
        Program* program = nullptr;  // in place of the default, for whole subtrees (grey)
    };
    State state;

    // Draws triangles with one texture (null: plain colour), with the state's transform and opacity.
    void DrawTriangles(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                       std::span<const uint16_t> indices, Blend blend = Blend::Normal,
                       Program* program = nullptr);
    void DrawQuad(const std::shared_ptr<Texture>& texture, const base::Rect& box, const base::Rect& uv,
                  base::Color color, Blend blend = Blend::Normal, Program* program = nullptr);

    // Until the matching PopClip, everything is clipped to the box (in the state's
    // space) and to the outer clips.
    void PushClip(const base::Rect& box);
    void PopClip();
    float PixelsPerUnit() const;  // pixels per unit in the state's space
    base::Rect ShownBox() const;  // the current clip or the whole target, in the target's space

    // Until the matching PopStencil, everything shows only where `shape` draws with an alpha above one half,
    // and within outer stencils.
    void PushStencil(const std::function<void()>& shape);
    void PopStencil();

    void Flush();  // draws what is batched; needed before direct OpenGL calls and at the end

    struct Counts {
        int calls = 0, vertices = 0;
    };
    Counts counts;  // counts of the frame being drawn

  private:
    void ApplyClip();
    void ApplyStencil();
    struct Batch;
    std::unique_ptr<Batch> batch_;
};

}  // namespace engine
