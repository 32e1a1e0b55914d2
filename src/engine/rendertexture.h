#pragma once
#include <functional>

#include "engine/atlas.h"
#include "engine/node.h"

namespace engine {

// A texture that nodes are drawn into. After the graphics context was lost it can be drawn
// into again, but is empty.
class RenderTexture {
  public:
    explicit RenderTexture(Size space, float density = 2);  // size in design units, and pixels per unit
    ~RenderTexture();
    RenderTexture(const RenderTexture&) = delete;

    // Draws a node, with the world's point `origin` in the texture's lower left corner. `clear` removes what
    // the texture showed before.
    void Draw(Node& node, Vec2 origin = {}, bool clear = true);
    // Draws whatever `content` draws, in the texture's own space.
    void Draw(const std::function<void(Renderer& renderer)>& content, bool clear = true);

    Size Space() const { return space_; }
    TexturePtr GetTexture() const { return texture_; }
    PicturePtr GetPicture() const;  // upright, for sprites
    Pixels Read() const;
    // Whether its content was lost with the graphics context, and nothing was drawn since.
    bool IsLost() const;

  private:
    void EnsureFramebuffer();

    Size space_;
    TexturePtr texture_;
    unsigned frame_ = 0, stencil_ = 0, generation_ = 0;
};

// A screenshot of the running scene, on a screen of this many pixels.
Pixels TakeScreenshot(Size pixels);
void SaveScreenshot(const std::string& path, Size pixels = {1136, 640});

}  // namespace engine
