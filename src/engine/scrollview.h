#pragma once
#include "engine/panel.h"

namespace engine {

// Shows a part of a larger content, which the player drags. The nodes that scroll are
// the children of Content().
class ScrollView : public Panel {
  public:
    enum class Direction { Vertical, Horizontal, Both };
    ScrollView();

    Node& Content() const { return *content_; }
    void SetDirection(Direction direction) { direction_ = direction; }
    Direction GetDirection() const { return direction_; }
    // At least the view's size; if it is never set, the content is as large as its children need.
    void SetInnerSize(Size size);
    Size InnerSize() const;
    void SetBounce(bool on) { bounces_ = on; }
    void SetScrollEnabled(bool on) { scrolls_ = on; }

    // The offset is the place of the content's lower left corner in the view, between MinimumOffset (shows
    // the upper right end) and MaximumOffset.
    void SetOffset(Vec2 offset, bool animated = false);
    Vec2 Offset() const;
    Vec2 MinimumOffset() const;
    Vec2 MaximumOffset() const { return {0, 0}; }
    void ScrollToTop(bool animated = false);
    void ScrollToStart(bool animated = false);

    enum class Scrolling { Dragged, Glided, Ended };  // moved by the finger; moved by itself; came to rest
    void OnScroll(std::function<void(Scrolling how)> handler) { scroll_ = std::move(handler); }
    // Whether the node is inside a scroll view, which must get the node's touches, too.
    static bool IsInScroll(const Node& node);
    static bool IsTap(const Touch& touch);  // whether a touch inside a scroll view is a tap
    // Whether the scroll view around the node is gliding, so that a touch on the node only stops it.
    static bool IsInGlidingScroll(const Node& node);

  protected:
    void Resized() override;
    void Exited() override;
    virtual void Moved() {}  // called when the offset has changed
    // Sets the content's new size, and the offset that keeps its visible part in place.
    // A drag or glide goes on.
    void ResizeInPlace(Size innerSize, Vec2 offset);
    // Called for a tap that no child has taken; returns true to take it.
    virtual bool HandleContentTap(Vec2 /*world*/) { return false; }
    // true: the content grows upwards and keeps its distance from the bottom.
    virtual bool GrowsUpwards() const { return false; }
    NodePtr MakeEmptyCopy() const override { return New<ScrollView>(); }
    bool OwnsChildren() const override { return true; }
    void CopyFrom(const Node& other) override;
    virtual bool CopiesContent() const { return true; }

  private:
    class Inside;
    bool ScrollByWheel(float notches);
    void FitContent();
    void ResizeContent(Size size);
    void SlideTo(Vec2 offset, Scrolling how);
    Vec2 ClampOffset(Vec2 offset) const;
    void AdvanceGlide(double elapsed);
    void StartGliding();

    NodePtr content_;
    Direction direction_ = Direction::Vertical;
    std::shared_ptr<TouchListener> listener_;
    std::function<void(Scrolling)> scroll_;
    bool bounces_ = true, scrolls_ = true, dragging_ = false, fits_ = true, stopped_ = false;
    int touch_ = -1;
    Size wanted_;
    Vec2 speed_;  // units a second, measured over the last moves
    // seconds: time of the last frame with moves, and the time between the last two such frames.
    double lastMove_ = 0, sinceMove_ = 0;
    std::optional<Vec2> target_;
};

}  // namespace engine
