#include "engine/widget.h"

#include "base/callback.h"
#include "engine/engine.h"
#include "engine/lackedbuttons.h"
#include "engine/program.h"
#include "engine/scrollview.h"
#include "engine/text.h"
#include "engine/touch.h"

namespace engine {

namespace {

// Whether the point is on a caption inside `holder`. A caption below a round button counts as part of the
// button, unless a list clips it.
bool HitsCaption(const Node& holder, Vec2 world) {
    if (holder.ClipsTouches() && !holder.ContainsPoint(world)) return false;
    return std::ranges::any_of(holder.Children(), [&](const NodePtr& child) {
        if (!child->IsVisible()) return false;
        return dynamic_cast<const Widget*>(child.get())
                   ? dynamic_cast<const Text*>(child.get()) && child->ContainsPoint(world)
                   : HitsCaption(*child, world);
    });
}

}  // namespace

struct Widget::Touching {
    base::Callback<void()> click;
    base::Callback<void(TouchStep, const Touch&)> steps;
    base::Callback<void(TouchStep)> feedback;
    std::shared_ptr<TouchListener> listener;
    bool swallows = true, isInList = false;
    int touch = -1;  // id of the touch that presses the widget, -1: none
    int next = -1;   // a second finger on the widget, which presses it once the first one is lifted
};

Widget::Widget() = default;
Widget::~Widget() = default;

Widget::Touching& Widget::EnsureTouching() {
    if (touching_) return *touching_;
    touching_ = std::make_unique<Touching>();
    TouchListener listener;
    const auto theButton = [this]() -> std::shared_ptr<Widget> {
        const auto* place = Attached<TapRedirection>();
        const auto button = place ? place->button.lock() : nullptr;
        return button && button->IsTouchEnabled() ? button : nullptr;
    };
    const auto heldButton = [theButton] {
        const auto button = theButton();
        return button && button->touching_->steps ? button : nullptr;
    };
    const auto swallows = [this, theButton] {
        const auto button = theButton();
        return touching_->swallows && (!button || button->touching_->swallows);
    };
    const auto takesTapsOnly = [this, heldButton] {
        return touching_->click && !touching_->steps && !heldButton() && touching_->listener->swallow;
    };
    auto tell = [this, heldButton](TouchStep step, const Touch& touch) {
        if (touching_->feedback) touching_->feedback(step);
        if (touching_->steps) touching_->steps(step, touch);
        if (const auto button = heldButton()) button->touching_->steps(step, touch);
    };
    listener.began = [this, tell, swallows, takesTapsOnly](const Touch& touch) {
        if (!enabled_ || !IsTouchable(touch.position) || ScrollView::IsInGlidingScroll(*this)) return false;
        // Pressed by another finger already: the touch isn't meant for nodes behind.
        if (touching_->touch >= 0) {
            if (takesTapsOnly()) touching_->next = touch.id;
            return touching_->listener->swallow;
        }
        touching_->touch = touch.id;
        touching_->isInList = ScrollView::IsInScroll(*this);  // the list must get the touch, too, to scroll
        touching_->listener->swallow = swallows() && !touching_->isInList;
        SetPressed(true);
        tell(TouchStep::Began, touch);
        return true;
    };
    auto slidOff = [this](const Touch& touch) {
        return !IsTouchable(touch.position) || (touching_->isInList && !ScrollView::IsTap(touch));
    };
    listener.moved = [this, tell, slidOff, takesTapsOnly](const Touch& touch) {
        if (touching_->touch == touch.id && pressed_ && slidOff(touch)) SetPressed(false);  // no longer a tap
        if (takesTapsOnly() && touch.position.Distance(touch.start) > slipDistance)
            TheEngine().touches.PassTouchOn(touch.id, touching_->listener);
        if (touching_->touch == touch.id) tell(TouchStep::Moved, touch);
    };
    const auto leave = [this, tell](TouchStep step, const Touch& touch) {
        if (touching_->next == touch.id) touching_->next = -1;
        if (touching_->touch != touch.id) return;
        touching_->touch = std::exchange(touching_->next, -1);
        tell(step, touch);
        SetPressed(false);
        if (touching_->touch < 0) return;
        SetPressed(true);
        if (touching_->feedback) touching_->feedback(TouchStep::Began);
    };
    listener.ended = [this, leave, slidOff, swallows](const Touch& touch) {
        const bool tapped = touching_->touch == touch.id && pressed_ && !slidOff(touch);
        leave(tapped ? TouchStep::Ended : TouchStep::Cancelled, touch);
        return tapped && Click() && swallows();  // true: the tap doesn't also count for the list's row
    };
    listener.cancelled = [leave](const Touch& touch) { leave(TouchStep::Cancelled, touch); };
    touching_->listener = ListenTouch(std::move(listener));
    return *touching_;
}

void Widget::OnClick(std::function<void()> handler) {
    EnsureTouching().click = std::move(handler);
    SetTouchEnabled(true);
}
void Widget::OnTouch(std::function<void(TouchStep, const Touch&)> handler) {
    EnsureTouching().steps = std::move(handler);
    SetTouchEnabled(true);
}

void Widget::SetFeedback(std::function<void(TouchStep)> feedback) {
    EnsureTouching().feedback = std::move(feedback);
}

bool Widget::Click() {
    if (!enabled_) return false;
    bool taken = HandleClick();
    if (!touching_ || !touching_->click) return taken;
    if (const auto& wrap = TheEngine().touches.wrap)
        wrap("syscall_addClickEventListener", [this] { touching_->click(); });
    else
        touching_->click();
    return true;
}

void Widget::SetTouchEnabled(bool on) {
    if (on || touching_) EnsureTouching().listener->enabled = on;
}
bool Widget::IsTouchEnabled() const { return touching_ && touching_->listener->enabled; }
void Widget::SetSwallowTouches(bool on) { EnsureTouching().swallows = on; }

void Widget::SetPressed(bool pressed) {
    if (pressed == pressed_) return;
    pressed_ = pressed;
    PressChanged();
}

void Widget::Exited() {
    if (touching_) touching_->touch = touching_->next = -1;
    SetPressed(false);
}

bool Widget::IsTouchable(Vec2 world) const {
    if (!IsVisible() || (!ContainsPoint(world) && !HitsCaption(*this, world))) return false;
    for (const Node* node = Parent(); node; node = node->Parent())
        if (!node->IsVisible() || (node->ClipsTouches() && !node->ContainsPoint(world))) return false;
    return true;
}

void Widget::CopyFrom(const Node& other) {
    Node::CopyFrom(other);
    const auto& widget = static_cast<const Widget&>(other);
    enabled_ = widget.enabled_;
    bright_ = widget.bright_;
}

bool Widget::IsBright() const {
    Program* shown = GetProgram();
    for (const Node* above = Parent(); above && !shown; above = above->Parent())
        shown = above->ChildrenProgram();
    return bright_ && shown != &Program::Grey();
}

const script::Methods* Widget::ScriptMethods() const {
    using script::Args;
    using script::Object;
    using script::Value;
    static constexpr auto widget = [](Object& object) -> Widget& { return dynamic_cast<Widget&>(object); };
    static const script::Methods methods{
        {{"isBright", [](Object& o, Args) { return Value(widget(o).IsBright()); }},
         {"isEnabled", [](Object& o, Args) { return Value(widget(o).IsEnabled()); }},
         {"isTouchEnabled", [](Object& o, Args) { return Value(widget(o).IsTouchEnabled()); }},
         {"setEnabled", script::Method<&Widget::SetEnabled>},
         {"setTouchEnabled", script::Method<&Widget::SetTouchEnabled>},
         {"addClickEventListener",
          [](Object& o, Args a) {
              widget(o).OnClick([&w = widget(o), clicked = a[0].AsFunction()] { clicked(w.Self()); });
          }},
         {"setString", [](Object& o, Args a) { widget(o).SetScriptText(a[0].Text()); }},
         {"getString", [](Object& o, Args) { return Value(widget(o).ScriptText()); }}},
        Node::ScriptMethods()};
    return &methods;
}

}  // namespace engine
