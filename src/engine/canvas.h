#pragma once
#include "engine/image.h"

namespace engine {

class RenderTexture;

// Draws its children into a texture in every frame, with twice the screen's resolution, and shows that
// texture. Downscaled art stays smooth, and opacity and shaders apply to the whole instead of to each child.
class Canvas : public Node {
  public:
    Canvas();
    ~Canvas() override;

    void Visit(Renderer& renderer) override;
    const RenderTexture* Texture() const { return texture_.get(); }  // null until the first draw

  protected:
    NodePtr MakeEmptyCopy() const override { return New<Canvas>(); }

  private:
    Rect ChildrenBox() const;

    std::unique_ptr<RenderTexture> texture_;
    std::shared_ptr<Image> shown_;
};

}  // namespace engine
