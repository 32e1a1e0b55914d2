#include "app/controls/pressaction.h"

#include "app/controls/colorutil.h"
#include "app/controls/musicutil.h"
#include "engine/action.h"
#include "engine/button.h"

using namespace engine;

namespace {

constexpr int pressTag = 77001, shakeTag = 77002;
constexpr Color pressed{166, 166, 166};

struct PressState {
    float zoom = 0;
    bool pressing = false;
};

struct ShakeState {
    float upright = 0;
};

void Press(Widget& widget) {
    auto& state = widget.Attach<PressState>();
    widget.StopAction(pressTag);
    state.pressing = true;
    widget.SetTint(pressed);
    SetNodeOverlay(widget, true);
    widget.Run(Sequence({EffectScaleTo(0.05, 1 + state.zoom), TintTo(0, {})}), pressTag);
}

void Release(Widget& widget) {
    auto& state = widget.Attach<PressState>();
    if (!std::exchange(state.pressing, false)) return;
    widget.StopAction(pressTag);
    constexpr double frame = 1 / 60.0;
    widget.Run(
        Sequence({Parallel({TintTo(frame, {145, 145, 145}), EffectScaleTo(frame, 13 / 12.f)}), Wait(frame),
                  TintTo(frame, pressed), Wait(2 * frame),
                  Parallel({Eased(TintTo(5 * frame, {128, 128, 128}), Ease(Curve::Cubic, Direction::Out)),
                            Eased(EffectScaleTo(5 * frame, 1), Ease(Curve::Cubic, Direction::Out))}),
                  Call([&widget] {
                      SetNodeOverlay(widget, false);
                      widget.SetTint({});
                  })}),
        pressTag);
}

}  // namespace

void AddPressFeedback(Widget& widget, float zoom) {
    const bool isNew = !widget.Attached<PressState>();
    widget.Attach<PressState>().zoom = zoom;
    if (!isNew) return;
    if (auto* button = dynamic_cast<Button*>(&widget)) button->SetPressZoom(0);
    widget.SetFeedback([&widget](Widget::TouchStep step) {
        if (step == Widget::TouchStep::Began) Press(widget);
        if (step == Widget::TouchStep::Ended || step == Widget::TouchStep::Cancelled) Release(widget);
        if (step == Widget::TouchStep::Ended) PlayEffect("audio/sound/base/click_button.mp3");
    });
    // A widget that leaves the scene while it is pressed gets its normal look back.
    widget.OnExit([&widget] {
        auto* state = widget.Attached<PressState>();
        if (!state || !(state->pressing || widget.IsRunningAction(pressTag))) return;
        state->pressing = false;
        widget.StopAction(pressTag);
        widget.SetEffectScale(1);
        widget.SetTint({});
        SetNodeOverlay(widget, false);
    });
}

void ShakeButton(Widget& widget) {
    constexpr float way = 5;       // how far the widget's edges move, however wide it is
    constexpr float widest = 500;  // wider widgets, like lists and whole pages, don't shake
    constexpr double swing = 0.06;
    const float width = widget.GetSize().width;
    if (width >= widest) return;
    float& upright = widget.Attach<ShakeState>().upright;
    if (!widget.IsRunningAction(shakeTag)) upright = widget.Rotation();
    widget.StopAction(shakeTag);  // each tap starts the shaking again
    const float tilt = std::atan2(way, width / 2) * 180 / std::numbers::pi_v<float>;
    widget.Run(Sequence({RotateTo(swing / 2, upright + tilt), RotateTo(swing, upright - tilt),
                         RotateTo(swing, upright + tilt), RotateTo(swing, upright - tilt),
                         RotateTo(swing / 2, upright)}),
               shakeTag);
}
