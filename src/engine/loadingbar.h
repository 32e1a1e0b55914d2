#pragma once
#include "engine/image.h"

namespace engine {

// Shows a share of its picture, from the left by default. A sliced picture becomes narrower
// instead of being cut off.
class LoadingBar : public Image {
  public:
    void SetPercent(float percent);  // clamped to 0 to 100
    float GetPercent() const { return percent_; }
    void SetFillsFromRight(bool on) { fromRight_ = on; }
    void Draw(Renderer& renderer) override;
    const script::Methods* ScriptMethods() const override;

  protected:
    NodePtr MakeEmptyCopy() const override { return New<LoadingBar>(); }
    void CopyFrom(const Node& other) override;

  private:
    float percent_ = 100;
    bool fromRight_ = false;
};

// A value from 0 to 100 that the player sets by dragging a knob along a track.
class Slider : public Image {
  public:
    Slider();
    void SetKnob(const std::string& picture);
    void SetFill(const std::string& picture, const Slice& slice);  // shown to the left of the knob
    void SetPercent(float percent);
    float GetPercent() const { return percent_; }
    void OnChange(std::function<void(float percent)> handler) { change_ = std::move(handler); }

  protected:
    void Resized() override { SetPercent(percent_); }
    NodePtr MakeEmptyCopy() const override { return New<Slider>(); }
    bool OwnsChildren() const override { return true; }
    void CopyFrom(const Node& other) override;

  private:
    std::shared_ptr<Image> knob_;
    std::shared_ptr<LoadingBar> fill_;
    std::function<void(float)> change_;
    float percent_ = 0;
};

}  // namespace engine
