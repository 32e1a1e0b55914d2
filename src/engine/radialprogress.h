#pragma once
#include "engine/image.h"

namespace engine {

// Shows a sector of its picture, from the top clockwise, as large as the percentage.
class RadialProgress : public Image {
  public:
    RadialProgress() = default;
    explicit RadialProgress(const Image& image);  // takes over its picture, size, tint and opacity

    void SetPercentage(float percent) { percent_ = std::clamp(percent, 0.f, 100.f); }
    void Draw(Renderer& renderer) override;
    const script::Methods* ScriptMethods() const override;

  protected:
    NodePtr MakeEmptyCopy() const override { return New<RadialProgress>(); }
    void CopyFrom(const Node& other) override;

  private:
    float percent_ = 0;
};

}  // namespace engine
