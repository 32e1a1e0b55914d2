#include "engine/loadingbar.h"

#include "engine/touch.h"

namespace engine {

void LoadingBar::SetPercent(float percent) {
    percent_ = std::isfinite(percent) ? std::clamp(percent, 0.f, 100.f) : 0;
}

void LoadingBar::Draw(Renderer& renderer) {
    if (percent_ <= 0) return;
    float share = percent_ / 100, start = fromRight_ ? 1 - share : 0;
    if (IsSliced()) {
        Affine former = renderer.state.transform;
        float width = GetSize().width;
        renderer.state.transform = former * Affine{1, 0, 0, 1, start * width, 0};
        DrawAtSize(renderer, {width * share, GetSize().height});
        renderer.state.transform = former;
    } else {
        SetVisiblePart({start, 0, share, 1});
        Image::Draw(renderer);
    }
}

const script::Methods* LoadingBar::ScriptMethods() const {
    constexpr auto fill = script::Method<&LoadingBar::SetPercent>;
    static const script::Methods methods{{{"setPercent", fill}, {"setPercentage", fill}},
                                         Image::ScriptMethods()};
    return &methods;
}

void LoadingBar::CopyFrom(const Node& other) {
    Image::CopyFrom(other);
    percent_ = static_cast<const LoadingBar&>(other).percent_;
    fromRight_ = static_cast<const LoadingBar&>(other).fromRight_;
}

Slider::Slider() : knob_(New<Image>()), fill_(New<LoadingBar>()) {
    AddChild(fill_, 0);
    AddChild(knob_, 1);
    fill_->SetAnchor({0, 0});
    const auto follow = [this](TouchStep step, const Touch& touch) {
        if (step == TouchStep::Cancelled || GetSize().width <= 0) return;
        SetPercent(ToLocal(touch.position).x / GetSize().width * 100);
        if (change_) change_(percent_);
    };
    OnTouch(follow);
    knob_->OnTouch(follow);  // the knob takes touches, too: at both ends of the track, half of it is outside
}

void Slider::SetKnob(const std::string& picture) { knob_->SetPicture(picture); }
void Slider::SetFill(const std::string& picture, const Slice& slice) {
    fill_->SetPicture(picture);
    fill_->SetSlice(slice);
    SetPercent(percent_);
}

void Slider::CopyFrom(const Node& other) {
    Image::CopyFrom(other);
    const auto& slider = static_cast<const Slider&>(other);
    fill_ = std::static_pointer_cast<LoadingBar>(slider.fill_->Clone());
    SetKnob(slider.knob_->PictureName());
    RemoveAllChildren();
    AddChild(fill_);
    AddChild(knob_);
    SetPercent(slider.percent_);
}

void Slider::SetPercent(float percent) {
    percent_ = std::isfinite(percent) ? std::clamp(percent, 0.f, 100.f) : 0;
    fill_->SetSize(GetSize());
    fill_->SetPercent(percent_);
    knob_->SetPosition(GetSize().width * percent_ / 100, GetSize().height / 2);
}

}  // namespace engine
