#pragma once
#include "engine/image.h"

namespace engine {

// A container: an optional picture or colour behind its children, and an optional cut at its edges.
class Panel : public Image {
  public:
    void SetBackColor(Color color);  // its alpha counts
    void SetClipping(bool on) { clips_ = on; }
    bool ClipsTouches() const override { return clips_; }
    void Visit(Renderer& renderer) override;
    void Draw(Renderer& renderer) override;

  protected:
    NodePtr Blank() const override { return New<Panel>(); }
    void CopyFrom(const Node& other) override;

  private:
    Color backColor_{0, 0, 0, 0};
    bool clips_ = false;
};
using Layout = Panel;

}  // namespace engine
