#pragma once
#include "engine/panel.h"

namespace engine {

// A window on a larger content that a finger drags. What scrolls are the children of Content().
class ScrollView : public Panel {
  public:
    enum class Direction { Vertical, Horizontal, Both };
    ScrollView();

    Node& Content() const { return *content_; }
    void SetDirection(Direction direction) { direction_ = direction; }
    Direction GetDirection() const { return direction_; }
    void SetInnerSize(Size size);  // at least the view's own; without it the content is as large as what it holds
    Size InnerSize() const;
    void SetBounce(bool on) { bounces_ = on; }
    void SetScrollEnabled(bool on) { scrolls_ = on; }

    // The content's place: its lower left corner in the view, between MinimumOffset (its far end shows) and MaximumOffset.
    void SetOffset(Vec2 offset, bool animated = false);
    Vec2 Offset() const;
    Vec2 MinimumOffset() const;
    Vec2 MaximumOffset() const { return {0, 0}; }
    void ScrollToTop(bool animated = false);
    void ScrollToStart(bool animated = false);

    enum class Scrolling { Dragged, Glided, Ended };  // by the finger, by itself, came to rest
    void OnScroll(std::function<void(Scrolling how)> handler) { scroll_ = std::move(handler); }
    // Whether a scroll area further up must see the node's touches too.
    static bool IsInScroll(const Node& node);
    static bool IsTap(const Touch& touch);  // on what lies in a scroll area
    static bool GlidesWith(const Node& node);  // a finger on it now wants it to stop

  protected:
    void Resized() override;
    void Exited() override;
    virtual void Moved() {}                        // the offset changed
    // The content turned out to be of another size: what is seen of it stands there then. A drag or glide goes on.
    void Correct(Size innerSize, Vec2 offset);
    virtual bool Tapped(Vec2 /*world*/) { return false; }  // a touch that neither scrolled nor was a child's; true: taken
    virtual bool StartsBelow() const { return false; }     // the content grows upwards: its place is kept from below
    NodePtr Blank() const override { return New<ScrollView>(); }
    bool OwnsChildren() const override { return true; }
    void CopyFrom(const Node& other) override;
    virtual bool CopiesContent() const { return true; }

  private:
    class Inside;
    bool Turned(float notches);
    void FitContent();
    void Stretch(Size size);
    void SlideTo(Vec2 offset, Scrolling how);
    Vec2 Limited(Vec2 offset) const;
    void Glide(double elapsed);
    void StartGliding();

    NodePtr content_;
    Direction direction_ = Direction::Vertical;
    std::shared_ptr<TouchListener> listener_;
    std::function<void(Scrolling)> scroll_;
    bool bounces_ = true, scrolls_ = true, dragging_ = false, fits_ = true, stopped_ = false;
    int touch_ = -1;
    Size wanted_;
    Vec2 speed_;  // units a second, measured over the last moves
    double lastMove_ = 0, sinceMove_ = 0;  // seconds: when frames brought moves last, and between the last two of them
    std::optional<Vec2> target_;
};

}  // namespace engine
