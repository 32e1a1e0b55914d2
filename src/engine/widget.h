// A node that can be tapped.
#pragma once
#include "engine/node.h"

namespace engine {

struct Touch;

class Widget : public Node {
  public:
    Widget();
    ~Widget() override;

    // A tap: a touch that begins and ends on the widget without sliding off or scrolling a list. Setting a handler replaces
    // the last and switches touches on.
    void OnClick(std::function<void()> handler);
    static constexpr float slipDistance = 20;  // a tap's finger may slip that far
    bool Click();  // as if tapped, when enabled; false when nothing came of it
    // Every step of a touch, before the tap itself.
    enum class TouchStep { Began, Moved, Ended, Cancelled };
    void OnTouch(std::function<void(TouchStep step, const Touch& touch)> handler);

    // What a press looks and sounds like, apart from what the other handlers do.
    void SetFeedback(std::function<void(TouchStep step)> feedback);

    void SetTouchEnabled(bool on);
    bool IsTouchEnabled() const;
    void SetSwallowTouches(bool on);  // off: what lies behind gets the touch too
    void SetEnabled(bool on) { enabled_ = on; }
    bool IsEnabled() const { return enabled_; }
    // How it looks, apart from whether it works: a grey button still takes taps.
    virtual void SetBright(bool bright) { bright_ = bright; }
    bool IsBright() const;  // neither it nor what it lies in is grey
    bool IsPressed() const { return pressed_; }
    bool IsTouchable(Vec2 world) const;  // hits the own box or a caption, and no parent cuts it off there

    virtual std::string ScriptText() const { return {}; }  // getString() of data texts
    virtual void SetScriptText(const std::string&) {}      // ... and setString()
    const script::Methods* ScriptMethods() const override;

  protected:
    virtual void PressChanged() {}
    virtual bool Clicked() { return false; }  // what the kind does by itself, before the handler
    void Exited() override;
    NodePtr Blank() const override { return New<Widget>(); }
    void CopyFrom(const Node& other) override;

  private:
    struct Touching;
    Touching& NeedTouching();
    void SetPressed(bool pressed);

    std::unique_ptr<Touching> touching_;  // made when touches are wanted
    bool enabled_ = true, bright_ = true, pressed_ = false;
};

}  // namespace engine
