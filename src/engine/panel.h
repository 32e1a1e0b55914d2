#pragma once
#include "engine/image.h"

namespace engine {

// A container with an optional picture or colour behind its children. It can clip them to its box.
class Panel : public Image {
  public:
    void SetBackColor(Color color);  // including its alpha
    void SetClipping(bool on) { clips_ = on; }
    bool ClipsTouches() const override { return clips_; }
    void Visit(Renderer& renderer) override;
    void Draw(Renderer& renderer) override;

  protected:
    NodePtr MakeEmptyCopy() const override { return New<Panel>(); }
    void CopyFrom(const Node& other) override;

  private:
    Color backColor_{0, 0, 0, 0};
    bool clips_ = false;
};
using Layout = Panel;

}  // namespace engine
