#include "engine/action.h"

#include "base/callback.h"
#include "engine/node.h"

namespace engine {

double Action::Advance(Node& node, double elapsed) {
    if (elapsed_ < 0) {
        elapsed_ = 0;
        Start(node);
    }
    elapsed_ += elapsed;
    // Summed frame times end slightly below whole durations.
    bool ended = elapsed_ >= duration_ - 1e-9;
    Progress(node, ended || duration_ <= 0 ? 1 : elapsed_ / duration_);
    return ended ? std::max(0.0, elapsed_ - duration_) : -1;
}

Rate Ease(Curve curve, Direction direction) {
    if (curve == Curve::Sine) {
        if (direction == Direction::In) return [](double t) { return 1 - std::cos(t * M_PI / 2); };
        if (direction == Direction::Out) return [](double t) { return std::sin(t * M_PI / 2); };
        return [](double t) { return (1 - std::cos(t * M_PI)) / 2; };
    }
    return EaseRate(direction, 2 + static_cast<int>(curve));
}

Rate EaseRate(Direction direction, double rate) {
    switch (direction) {
        case Direction::In: return [rate](double t) { return std::pow(std::max(t, 0.0), rate); };
        case Direction::Out: return [rate](double t) { return 1 - std::pow(std::max(1 - t, 0.0), rate); };
        case Direction::InOut:
            return [rate](double t) {
                return t < 0.5 ? std::pow(2 * std::max(t, 0.0), rate) / 2
                               : 1 - std::pow(2 * std::max(1 - t, 0.0), rate) / 2;
            };
    }
    return nullptr;
}

namespace {

using Change = std::function<void(Node&, double)>;

// Creates its change function when the action starts, from the node's state at that time.
class TweenAction : public Action {
  public:
    TweenAction(double seconds, std::function<Change(Node&)> start)
        : Action(seconds), start_(std::move(start)) {}
    void Start(Node& node) override { change_ = start_(node); }
    void Progress(Node& node, double progress) override { change_(node, progress); }

  private:
    std::function<Change(Node&)> start_;
    Change change_;
};

class CallAction : public Action {
  public:
    explicit CallAction(std::function<void(Node&)> function) : Action(0), function_(std::move(function)) {}
    void Progress(Node& node, double) override { function_(node); }

  private:
    base::Callback<void(Node&)> function_;
};

class SequenceAction : public Action {
  public:
    explicit SequenceAction(std::vector<ActionPtr> steps) : Action(0), steps_(std::move(steps)) {
        std::erase(steps_, nullptr);
        for (const ActionPtr& step : steps_) duration_ += step->Duration();
    }
    void Progress(Node&, double) override {}
    void Rewind() override {
        index_ = 0;
        for (const ActionPtr& step : steps_) step->Rewind();
    }
    double Advance(Node& node, double elapsed) override {
        std::weak_ptr<void> life = node.LifeToken();
        while (index_ < steps_.size()) {
            elapsed = steps_[index_]->Advance(node, elapsed);
            if (elapsed < 0) return -1;
            if (life.expired()) return 0;  // a step has removed the node: the remaining steps don't run
            ++index_;
        }
        return elapsed;
    }

  private:
    std::vector<ActionPtr> steps_;
    size_t index_ = 0;
};

class ParallelAction : public Action {
  public:
    explicit ParallelAction(std::vector<ActionPtr> parts) : Action(0), parts_(std::move(parts)) {
        std::erase(parts_, nullptr);
        for (const ActionPtr& part : parts_) duration_ = std::max(duration_, part->Duration());
        left_.assign(parts_.size(), -1);
    }
    void Progress(Node&, double) override {}
    void Rewind() override {
        left_.assign(parts_.size(), -1);
        for (const ActionPtr& part : parts_) part->Rewind();
    }
    double Advance(Node& node, double elapsed) override {
        double least = elapsed;
        bool ended = true;
        for (size_t i = 0; i < parts_.size(); ++i) {
            if (left_[i] >= 0) continue;
            left_[i] = parts_[i]->Advance(node, elapsed);
            if (left_[i] < 0)
                ended = false;
            else
                least = std::min(least, left_[i]);
        }
        return ended ? least : -1;
    }

  private:
    std::vector<ActionPtr> parts_;
    std::vector<double> left_;
};

class ForeverAction : public Action {
  public:
    explicit ForeverAction(ActionPtr action) : Action(0), action_(std::move(action)) {}
    void Progress(Node&, double) override {}
    void Rewind() override { action_->Rewind(); }
    double Advance(Node& node, double elapsed) override {
        std::weak_ptr<void> life = node.LifeToken();
        for (;;) {
            double left = action_->Advance(node, elapsed);
            if (left < 0) return -1;
            if (life.expired()) return 0;
            action_->Rewind();
            if (left <= 0 || left >= elapsed) return -1;  // an action of duration 0 runs once per frame
            elapsed = left;
        }
    }

  private:
    ActionPtr action_;
};

// Eases the time of the inner action, so that several actions are eased as one.
class EasedAction : public Action {
  public:
    EasedAction(ActionPtr action, Rate rate)
        : Action(action->Duration()), action_(std::move(action)), rate_(std::move(rate)) {}
    void Start(Node&) override {
        time_ = 0;
        action_->Rewind();
    }
    void Progress(Node& node, double progress) override {
        const double time = (progress >= 1 ? 1 : rate_(progress)) * duration_;
        action_->Advance(node, time - std::exchange(time_, time));
    }

  private:
    ActionPtr action_;
    Rate rate_;
    double time_ = 0;
};

ActionPtr TweenFromState(double seconds, std::function<Change(Node&)> start) {
    return std::make_shared<TweenAction>(seconds, std::move(start));
}

float Mix(float from, float to, double t) { return from + (to - from) * static_cast<float>(t); }
base::Vec2 Mix(base::Vec2 from, base::Vec2 to, double t) {
    return from + (to - from) * static_cast<float>(t);
}
uint8_t MixByte(uint8_t from, uint8_t to, double t) {
    return static_cast<uint8_t>(std::clamp(std::lround(from + (to - from) * t), 0L, 255L));
}

// Moves a node along a path. Each frame adds only the difference to the last one, so that
// simultaneous moves of a node add up.
ActionPtr MoveAlong(double seconds, std::function<std::function<base::Vec2(double)>(Node&)> path) {
    return TweenFromState(seconds, [path](Node& node) -> Change {
        return [offset = path(node), last = base::Vec2{}](Node& node, double t) mutable {
            base::Vec2 now = offset(t);
            node.SetPosition(node.Position() + now - last);
            last = now;
        };
    });
}

}  // namespace

ActionPtr MoveTo(double seconds, base::Vec2 position) {
    return TweenFromState(seconds, [position](Node& node) -> Change {
        return
            [from = node.Position(), position](Node& n, double t) { n.SetPosition(Mix(from, position, t)); };
    });
}
ActionPtr MoveBy(double seconds, base::Vec2 offset) {
    return MoveAlong(
        seconds, [offset](Node&) { return [offset](double t) { return offset * static_cast<float>(t); }; });
}
ActionPtr ScaleTo(double seconds, float x, float y) {
    return TweenFromState(seconds, [x, y](Node& node) -> Change {
        return [fromX = node.ScaleX(), fromY = node.ScaleY(), x, y](Node& n, double t) {
            n.SetScale(Mix(fromX, x, t), Mix(fromY, y, t));
        };
    });
}
ActionPtr EffectScaleTo(double seconds, float x, float y) {
    return TweenFromState(seconds, [x, y](Node& node) -> Change {
        return [from = node.EffectScale(), x, y](Node& n, double t) {
            n.SetEffectScale(Mix(from.x, x, t), Mix(from.y, y, t));
        };
    });
}
ActionPtr FadeTo(double seconds, uint8_t opacity) {
    return TweenFromState(seconds, [opacity](Node& node) -> Change {
        return
            [from = node.Opacity(), opacity](Node& n, double t) { n.SetOpacity(MixByte(from, opacity, t)); };
    });
}
ActionPtr TintTo(double seconds, base::Color to) {
    return TweenFromState(seconds, [to](Node& node) -> Change {
        return [from = node.Tint(), to](Node& n, double t) {
            n.SetTint({MixByte(from.r, to.r, t), MixByte(from.g, to.g, t), MixByte(from.b, to.b, t)});
        };
    });
}
ActionPtr RotateTo(double seconds, float degrees) {
    return TweenFromState(seconds, [degrees](Node& node) -> Change {
        float from = node.Rotation(), turn = std::remainder(degrees - from, 360.f);
        return [from, turn](Node& n, double t) { n.SetRotation(from + turn * static_cast<float>(t)); };
    });
}
ActionPtr JumpBy(double seconds, base::Vec2 offset, float height, int jumps) {
    return MoveAlong(seconds, [=](Node&) {
        return [=](double t) {
            auto part = static_cast<float>(t >= 1 ? 1 : t * jumps - std::floor(t * jumps));
            return offset * static_cast<float>(t) + base::Vec2{0, height * 4 * part * (1 - part)};
        };
    });
}
ActionPtr BezierTo(double seconds, base::Vec2 control1, base::Vec2 control2, base::Vec2 end) {
    return TweenFromState(seconds, [=](Node& node) -> Change {
        return [=, start = node.Position()](Node& n, double t) {
            auto f = static_cast<float>(t), g = 1 - f;
            n.SetPosition(start * (g * g * g) + control1 * (3 * f * g * g) + control2 * (3 * f * f * g) +
                          end * (f * f * f));
        };
    });
}
ActionPtr Tween(double seconds, std::function<void(Node&, double)> change) {
    return TweenFromState(seconds, [change = std::move(change)](Node&) { return change; });
}
ActionPtr Wait(double seconds) {
    return Tween(seconds, [](Node&, double) {});
}
ActionPtr Call(std::function<void()> function) {
    return std::make_shared<CallAction>([function = std::move(function)](Node&) { function(); });
}
ActionPtr Show() {
    return std::make_shared<CallAction>([](Node& node) { node.SetVisible(true); });
}
ActionPtr Hide() {
    return std::make_shared<CallAction>([](Node& node) { node.SetVisible(false); });
}
ActionPtr RemoveSelf(bool cleanup) {
    return std::make_shared<CallAction>([cleanup](Node& node) { node.RemoveFromParent(cleanup); });
}
ActionPtr Sequence(std::vector<ActionPtr> steps) {
    return std::make_shared<SequenceAction>(std::move(steps));
}
ActionPtr Parallel(std::vector<ActionPtr> parts) {
    return std::make_shared<ParallelAction>(std::move(parts));
}
ActionPtr Forever(ActionPtr action) { return std::make_shared<ForeverAction>(std::move(action)); }
ActionPtr Eased(ActionPtr action, Rate rate) {
    return std::make_shared<EasedAction>(std::move(action), std::move(rate));
}

double Speed::Advance(Node& node, double elapsed) {
    if (speed_ <= 0) return -1;
    double left = action_->Advance(node, elapsed * speed_);
    return left < 0 ? -1 : left / speed_;
}

}  // namespace engine
