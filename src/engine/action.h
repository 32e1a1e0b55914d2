// Changes to a node over time. Actions end when their node is cleaned up; their remaining steps never run.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "base/geometry.h"

namespace engine {

class Node;
class Action;
using ActionPtr = std::shared_ptr<Action>;

class Action {
  public:
    explicit Action(double duration) : duration_(duration) {}
    virtual ~Action() = default;
    double Duration() const { return duration_; }

    virtual void Start(Node&) {}
    // `progress` runs from 0 to 1. An action of duration 0 is called once, with 1.
    virtual void Progress(Node& node, double progress) = 0;
    // Advances by `elapsed` seconds. Returns the seconds left over once the action has ended, else -1.
    virtual double Advance(Node& node, double elapsed);
    virtual void Rewind() { elapsed_ = -1; }

  protected:
    double duration_;
    double elapsed_ = -1;  // -1: not started
};

// A rate function maps progress to eased progress.
using Rate = std::function<double(double)>;
enum class Curve { Quadratic, Cubic, Quartic, Quintic, Sine };
enum class Direction { In, Out, InOut };
Rate Ease(Curve curve, Direction direction);
Rate EaseRate(Direction direction, double rate);  // raises the progress to the power `rate`

ActionPtr MoveTo(double seconds, base::Vec2 position);
ActionPtr MoveBy(double seconds, base::Vec2 offset);
ActionPtr ScaleTo(double seconds, float x, float y);
inline ActionPtr ScaleTo(double seconds, float scale) { return ScaleTo(seconds, scale, scale); }
// Changes the scale for effects; each effect sets it back to 1 at its end.
ActionPtr EffectScaleTo(double seconds, float x, float y);
inline ActionPtr EffectScaleTo(double seconds, float swell) { return EffectScaleTo(seconds, swell, swell); }
ActionPtr FadeTo(double seconds, uint8_t opacity);
inline ActionPtr FadeIn(double seconds) { return FadeTo(seconds, 255); }
inline ActionPtr FadeOut(double seconds) { return FadeTo(seconds, 0); }
ActionPtr TintTo(double seconds, base::Color color);
ActionPtr RotateTo(double seconds, float degrees);  // turns the shorter way round
ActionPtr JumpBy(double seconds, base::Vec2 offset, float height, int jumps);
ActionPtr BezierTo(double seconds, base::Vec2 control1, base::Vec2 control2,
                   base::Vec2 end);  // positions in the parent, not offsets
// Calls `change` in every frame with the (eased) progress.
ActionPtr Tween(double seconds, std::function<void(Node& node, double progress)> change);
ActionPtr Wait(double seconds);
ActionPtr Call(std::function<void()> function);
ActionPtr Show();
ActionPtr Hide();
ActionPtr RemoveSelf(bool cleanup = true);
ActionPtr Sequence(std::vector<ActionPtr> steps);
ActionPtr Parallel(std::vector<ActionPtr> parts);
ActionPtr Forever(ActionPtr action);
ActionPtr Eased(ActionPtr action, Rate rate);

// Plays an action faster or slower; the speed may change while it runs.
class Speed : public Action {
  public:
    Speed(ActionPtr action, double speed)
        : Action(action->Duration()), action_(std::move(action)), speed_(speed) {}
    void SetSpeed(double speed) { speed_ = speed; }
    void Progress(Node&, double) override {}
    double Advance(Node& node, double elapsed) override;
    void Rewind() override { action_->Rewind(); }

  private:
    ActionPtr action_;
    double speed_;
};

}  // namespace engine
