#include "app/controls/sliderbar.h"

#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/controls/pressaction.h"

using namespace engine;

UISliderBar::UISliderBar(Node& owner, Parts parts, int maximum, std::function<void(int)> change, int minimum)
    : parts_(parts), change_(std::move(change)), maximum_(maximum), minimum_(minimum) {
    AddHoldButton(parts.minus, [] { return -1; }, false);
    AddHoldButton(parts.plus, [] { return 1; }, false);
    if (parts.all) {
        AddHoldButton(*parts.all, [this] { return maximum_ - amount_; }, true);
        AddPressFeedback(*parts.all, 0.2f);
    }
    if (parts.slider)
        parts.slider->OnChange([this](float percent) {
            amount_ = static_cast<int>(std::ceil(percent * static_cast<float>(maximum_ - minimum_) / 100 +
                                                 static_cast<float>(minimum_)));
            Update();
        });
    addEnterFrame(owner, "sliderbar",
                  [this](double elapsed) { held_.Advance(elapsed, [this](int step) { Change(step); }); });
}

void UISliderBar::AddHoldButton(Widget& button, std::function<int()> step, bool atOnce) {
    button.OnTouch([this, step = std::move(step), atOnce](Widget::TouchStep touch, const Touch&) {
        if (touch == Widget::TouchStep::Moved) return;
        if (touch == Widget::TouchStep::Began) {
            const int direction = step();
            held_.Begin(direction);
            if (atOnce) Change(direction);
            return;
        }
        const int direction = held_.Release();
        if (touch == Widget::TouchStep::Ended && !atOnce && !held_.HasRepeated()) Change(direction);
    });
}

void UISliderBar::Change(int step) {
    amount_ = step > 0 ? std::min(amount_ + step, maximum_) : std::max(amount_ + step, minimum_);
    Update();
}

void UISliderBar::Update() {
    if (parts_.label) SetLocalString(*parts_.label, amount_, maximum_);
    if (parts_.slider) {
        int range = maximum_ - minimum_;
        parts_.slider->SetPercent(
            range > 0 ? std::ceil(static_cast<float>(amount_ - minimum_) * 100 / static_cast<float>(range))
                      : 100);
    }
    if (auto change = change_) change(amount_);
}

void UISliderBar::setCurAmount(int amount) {
    amount_ = std::max(minimum_, std::min(amount, maximum_));
    Update();
}
void UISliderBar::setMaxAmount(int amount) {
    maximum_ = amount;
    amount_ = std::min(amount_, amount);
    Update();
}
void UISliderBar::setMinAmount(int amount) {
    minimum_ = amount;
    amount_ = std::max(amount_, amount);
    Update();
}
