// A node that can be tapped.
#pragma once
#include "engine/node.h"

namespace engine {

struct Touch;

class Widget : public Node {
  public:
    Widget();
    ~Widget() override;

    // A tap is a touch that begins and ends on the widget without sliding off or scrolling a list. Setting a
    // handler replaces the previous one and enables touches.
    void OnClick(std::function<void()> handler);
    static constexpr float slipDistance = 20;  // distance that the finger may move during a tap
    bool Click();  // acts like a tap if the widget is enabled; false when nothing handled it
    // The steps of a touch. The handler of OnTouch is called for each of them, before the click handler.
    enum class TouchStep { Began, Moved, Ended, Cancelled };
    void OnTouch(std::function<void(TouchStep step, const Touch& touch)> handler);

    // Sets a function that gives a press its look and sound. It is independent of the other handlers.
    void SetFeedback(std::function<void(TouchStep step)> feedback);

    void SetTouchEnabled(bool on);
    bool IsTouchEnabled() const;
    void SetSwallowTouches(bool on);  // off: nodes behind get the touch, too
    void SetEnabled(bool on) { enabled_ = on; }
    bool IsEnabled() const { return enabled_; }
    // Only the appearance: a grey button still takes taps.
    virtual void SetBright(bool bright) { bright_ = bright; }
    bool IsBright() const;  // false when the widget or one of its ancestors is grey
    bool IsPressed() const { return pressed_; }
    // Whether the point is on the widget or its caption, and no ancestor is hidden or clips it there.
    bool IsTouchable(Vec2 world) const;

    virtual std::string ScriptText() const { return {}; }  // getString() for scripts in the data
    virtual void SetScriptText(const std::string&) {}  // setString() for scripts in the data
    const script::Methods* ScriptMethods() const override;

  protected:
    virtual void PressChanged() {}
    // The class's own reaction to a tap, before the click handler.
    virtual bool HandleClick() { return false; }
    void Exited() override;
    NodePtr MakeEmptyCopy() const override { return New<Widget>(); }
    void CopyFrom(const Node& other) override;

  private:
    struct Touching;
    Touching& EnsureTouching();
    void SetPressed(bool pressed);

    std::unique_ptr<Touching> touching_;  // created when touches are first needed
    bool enabled_ = true, bright_ = true, pressed_ = false;
};

}  // namespace engine
