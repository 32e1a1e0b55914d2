#pragma once
#include "engine/image.h"

namespace engine {

class RenderTexture;

// Shows its children through a picture of them, drawn anew each frame with twice the screen's pixels: shrunk
// art stays smooth, and opacity and shaders work on the whole instead of on each part.
class Canvas : public Node {
  public:
    Canvas();
    ~Canvas() override;

    void Visit(Renderer& renderer) override;
    const RenderTexture* Texture() const { return texture_.get(); }  // null until it was drawn

  protected:
    NodePtr Blank() const override { return New<Canvas>(); }

  private:
    Rect ChildrenBox() const;

    std::unique_ptr<RenderTexture> texture_;
    std::shared_ptr<Image> shown_;
};

}  // namespace engine
