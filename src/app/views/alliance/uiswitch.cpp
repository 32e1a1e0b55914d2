#include "app/views/alliance/uiswitch.h"

#include <algorithm>

#include "app/controls/listening.h"

using engine::Widget;

UISwitch::UISwitch(Widget& less, Widget& more, Range range, int value, std::function<void(int)> change)
    : range_(range), value_(value), change_(std::move(change)) {
    BindHeldButton(less, -1);
    BindHeldButton(more, 1);
    addEnterFrame(less, "switch",
                  [this](double elapsed) { held_.Advance(elapsed, [this](int step) { Step(step); }); });
    change_(value_);
}

void UISwitch::BindHeldButton(Widget& button, int direction) {
    button.OnTouch([this, direction](Widget::TouchStep touch, const engine::Touch&) {
        if (touch == Widget::TouchStep::Moved) return;
        held_.Release();
        if (touch != Widget::TouchStep::Began) return;
        held_.Begin(direction);
        Step(direction);
    });
}

void UISwitch::setCurAmount(int value) { change_(value_ = std::clamp(value, range_.least, range_.most)); }

void UISwitch::Step(int by) {
    value_ += by;
    if (value_ > range_.most)
        value_ = range_.wraps ? range_.least : range_.most;
    else if (value_ < range_.least)
        value_ = range_.wraps ? range_.most : range_.least;
    change_(value_);
}
