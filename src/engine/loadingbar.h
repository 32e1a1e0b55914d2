#pragma once
#include "engine/image.h"

namespace engine {

// Shows a part of its picture, from the left unless told otherwise. A sliced one becomes narrower instead of being cut.
class LoadingBar : public Image {
  public:
    void SetPercent(float percent);  // held between 0 and 100
    float GetPercent() const { return percent_; }
    void SetFromRight(bool on) { fromRight_ = on; }
    void Draw(Renderer& renderer) override;

  protected:
    NodePtr Blank() const override { return New<LoadingBar>(); }
    void CopyFrom(const Node& other) override;

  private:
    float percent_ = 100;
    bool fromRight_ = false;
};

// A value on a track that a finger moves.
class Slider : public Image {
  public:
    Slider();
    void SetKnob(const std::string& picture);
    void SetFill(const std::string& picture, const Slice& slice);  // what lies left of the knob
    void SetPercent(float percent);
    float GetPercent() const { return percent_; }
    void OnChange(std::function<void(float percent)> handler) { change_ = std::move(handler); }

  protected:
    void Resized() override { SetPercent(percent_); }
    NodePtr Blank() const override { return New<Slider>(); }
    bool OwnsChildren() const override { return true; }
    void CopyFrom(const Node& other) override;

  private:
    std::shared_ptr<Image> knob_;
    std::shared_ptr<LoadingBar> fill_;
    std::function<void(float)> change_;
    float percent_ = 0;
};

}  // namespace engine
