#include "engine/scrollview.h"

#include "base/clock.h"
#include "engine/engine.h"
#include "engine/placement.h"

namespace engine {
namespace {
constexpr float scrollDistance = 10;  // a touch that was ever further away from its start isn't a tap
constexpr float slowDown = 0.05f;    // share of the speed that is left after a second
constexpr float stopSpeed = 20;      // units a second
constexpr float tapSpeed = 100;      // below this speed a list seems to stand still
constexpr float notchLength = 80;    // scrolled by one notch of the mouse wheel
}  // namespace

class ScrollView::Inside : public Node {
  public:
    explicit Inside(ScrollView& view) : view_(view) {}

  protected:
    void ChildChanged() override { view_.FitContent(); }

  private:
    ScrollView& view_;
};

ScrollView::ScrollView() : content_(New<Inside>(*this)) {
    SetClipping(true);
    content_->SetAnchor({0, 0});
    content_->SetCascadeOpacity(true);
    AddChild(content_);
    TouchListener listener;
    listener.began = [this](const Touch& touch) {
        if (touch_ >= 0 || !IsTouchable(touch.position)) return false;
        touch_ = touch.id;
        dragging_ = false;
        stopped_ = target_ || speed_.Length() > tapSpeed;  // a touch that stops a gliding list isn't a tap
        listener_->swallow = !IsInScroll(*this);
        target_.reset();
        speed_ = {};
        lastMove_ = TheEngine().FrameCount() * frameSeconds;
        sinceMove_ = frameSeconds;
        return true;
    };
    listener.moved = [this](const Touch& touch) {
        if (!scrolls_) return;
        Vec2 moved = touch.position - touch.start;
        if (direction_ == Direction::Vertical) moved.x = 0;
        if (direction_ == Direction::Horizontal) moved.y = 0;
        if (!dragging_) {
            if (moved.Length() < scrollDistance) return;
            dragging_ = true;
            TheEngine().touches.GrabTouch(touch.id, listener_);
        }
        Vec2 step = touch.position - touch.previous;
        const double now = TheEngine().FrameCount() * frameSeconds;
        if (now > lastMove_) {  // a mouse may report several moves in one frame
            speed_ = speed_ * 0.4f;
            sinceMove_ = now - std::exchange(lastMove_, now);
        }
        speed_ += step * static_cast<float>(0.6 / sinceMove_);
        Vec2 offset = Offset() + step, limited = ClampOffset(offset);
        if (bounces_)  // beyond its ends, the content follows the finger at half the distance
            offset = limited + (offset - limited) * 0.5f;
        else
            offset = limited;
        SlideTo(offset, Scrolling::Dragged);
    };
    listener.ended = [this](const Touch& touch) {
        touch_ = -1;
        if (std::exchange(dragging_, false)) {
            if (TheEngine().FrameCount() * frameSeconds - lastMove_ > 0.1) speed_ = {};
            StartGliding();
            return false;
        }
        return !stopped_ && IsTap(touch) && HandleContentTap(touch.position);
    };
    listener.cancelled = [this](const Touch&) {
        touch_ = -1;
        if (std::exchange(dragging_, false)) StartGliding();
    };
    listener.wheel = [this](Vec2 place, float notches) {
        return IsTouchable(place) && ScrollByWheel(notches);
    };
    listener_ = ListenTouch(std::move(listener));
}

// Scrolls by the mouse wheel, and returns whether it did. Horizontal lists inside another scroll view
// leave the wheel to that one.
bool ScrollView::ScrollByWheel(float notches) {
    bool isLevel = direction_ == Direction::Horizontal;
    if (!scrolls_ || MinimumOffset() == MaximumOffset() || (isLevel && IsInScroll(*this))) return false;
    float way = notches * notchLength;
    SetOffset(target_.value_or(Offset()) + (isLevel ? Vec2{way, 0} : Vec2{0, -way}), true);
    return true;
}

void ScrollView::FitContent() {
    if (!fits_) return;
    Size all;
    for (const NodePtr& child : content_->Children()) {
        if (!child->IsVisible()) continue;
        Rect box = child->Box();
        bool isPlaced = child->Attached<Placement>();
        all.width = std::max(all.width, isPlaced ? box.width : box.Right());
        all.height = std::max(all.height, isPlaced ? box.height : box.Top());
    }
    fits_ = false;  // resizing the content arranges the children again, which would call this function again
    ResizeContent(all);
    fits_ = true;
}

void ScrollView::SetInnerSize(Size size) {
    fits_ = false;
    ResizeContent(size);
}

bool ScrollView::IsTap(const Touch& touch) { return touch.reach < scrollDistance; }

bool ScrollView::IsInScroll(const Node& node) {
    for (const Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (dynamic_cast<const ScrollView*>(parent)) return true;
    return false;
}

bool ScrollView::IsInGlidingScroll(const Node& node) {
    for (const Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (auto* list = dynamic_cast<const ScrollView*>(parent); list && list->speed_.Length() > tapSpeed)
            return true;
    return false;
}

// Changes the content's size. The content keeps its distance from the top or, if it grows
// upwards, from the bottom.
void ScrollView::ResizeContent(Size size) {
    const float lowest = std::min(0.f, GetSize().height - size.height);
    ResizeInPlace(size, {Offset().x, GrowsUpwards() ? Offset().y : Offset().y - MinimumOffset().y + lowest});
}

void ScrollView::ResizeInPlace(Size size, Vec2 offset) {
    const bool isBeyond = !(ClampOffset(Offset()) == Offset());
    const Vec2 before = MinimumOffset();
    wanted_ = size;
    content_->SetSize({std::max(size.width, GetSize().width), std::max(size.height, GetSize().height)});
    if (!isBeyond) offset = ClampOffset(offset);
    if (target_) {  // an animated scroll to one of the ends still gets there
        const Vec2 moved = offset - Offset(), low = MinimumOffset();
        const auto goal = [](float target, float former, float end, float way) {
            return target >= 0 ? 0 : target <= former ? end : target + way;
        };
        target_ = ClampOffset(
            {goal(target_->x, before.x, low.x, moved.x), goal(target_->y, before.y, low.y, moved.y)});
    }
    content_->SetPosition(offset);
}

Size ScrollView::InnerSize() const { return content_->GetSize(); }

void ScrollView::Resized() {
    content_->SetSize({std::max(wanted_.width, GetSize().width), std::max(wanted_.height, GetSize().height)});
    ScrollToStart();
}

Vec2 ScrollView::Offset() const { return content_->Position(); }
Vec2 ScrollView::MinimumOffset() const {
    return {GetSize().width - InnerSize().width, GetSize().height - InnerSize().height};
}

Vec2 ScrollView::ClampOffset(Vec2 offset) const {
    Vec2 low = MinimumOffset();
    Vec2 limited{std::min(0.f, std::max(offset.x, low.x)), std::min(0.f, std::max(offset.y, low.y))};
    if (direction_ == Direction::Vertical) limited.x = 0;
    if (direction_ == Direction::Horizontal) limited.y = low.y;
    return limited;
}

void ScrollView::SlideTo(Vec2 offset, Scrolling how) {
    if (direction_ == Direction::Vertical) offset.x = 0;
    if (direction_ == Direction::Horizontal) offset.y = MinimumOffset().y;
    content_->SetPosition(offset);
    Moved();
    if (scroll_) scroll_(how);
}

void ScrollView::SetOffset(Vec2 offset, bool animated) {
    offset = ClampOffset(offset);
    speed_ = {};
    if (animated) {
        target_ = offset;
        SetUpdate([this](double elapsed) { AdvanceGlide(elapsed); });
    } else {
        target_.reset();
        content_->SetPosition(offset);
        Moved();
    }
}

void ScrollView::ScrollToTop(bool animated) { SetOffset({0, MinimumOffset().y}, animated); }

void ScrollView::ScrollToStart(bool animated) {
    SetOffset({0, GrowsUpwards() ? 0 : MinimumOffset().y}, animated);
}

void ScrollView::StartGliding() {
    SetUpdate([this](double elapsed) { AdvanceGlide(elapsed); });
}

void ScrollView::AdvanceGlide(double elapsed) {
    if (dragging_) return;
    auto time = static_cast<float>(elapsed);
    Vec2 offset = Offset();
    Vec2 limited = target_ ? *target_ : ClampOffset(offset);
    if (target_ || !(limited == offset)) {  // moves to the target, or back from beyond an end
        speed_ = {};
        Vec2 left = limited - offset;
        bool arrives = left.Length() < 0.5f;
        SlideTo(arrives ? limited : offset + left * std::min(1.f, time * 12), Scrolling::Glided);
        if (!arrives) return;
        target_.reset();
    } else if (speed_.Length() > stopSpeed) {
        speed_ = speed_ * std::pow(slowDown, time);
        Vec2 next = offset + speed_ * time;
        return SlideTo(bounces_ ? next : ClampOffset(next), Scrolling::Glided);
    }
    ClearUpdate();
    if (scroll_) scroll_(Scrolling::Ended);
}

void ScrollView::CopyFrom(const Node& other) {
    const auto& scroll = static_cast<const ScrollView&>(other);
    direction_ = scroll.direction_;
    bounces_ = scroll.bounces_;
    scrolls_ = scroll.scrolls_;
    fits_ = scroll.fits_;
    wanted_ = scroll.wanted_;
    Panel::CopyFrom(other);
    content_->SetSize(scroll.InnerSize());
    content_->SetPosition(scroll.Offset());
    if (CopiesContent())
        for (const NodePtr& child : scroll.content_->Children()) content_->AddChild(child->Clone());
}

void ScrollView::Exited() {
    Panel::Exited();
    touch_ = -1;
    speed_ = {};
    // Returns from beyond an end when the view is shown again.
    if (std::exchange(dragging_, false)) StartGliding();
}

}  // namespace engine
