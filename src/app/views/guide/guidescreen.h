// Base of the overlays that dim the screen around one place: the highlight, the hand, and an area whose taps
// reach the game below. All positions are screen positions with the origin at the lower left.
#pragma once
#include <functional>
#include <optional>

#include "engine/widget.h"
#include "packages/mvc/viewbase.h"

constexpr float handBob = 18;

class GuideScreen : public ViewBase {
  protected:
    Member<engine::Node> maskNode{*this, "maskNode"}, maskLeft{*this, "maskLeft"},
        maskRight{*this, "maskRight"}, maskTop{*this, "maskTop"}, maskBottom{*this, "maskBottom"};
    Member<engine::Widget> imgTarget{*this, "imgTarget"}, touchArea{*this, "touchArea"};
    Member<engine::Node> imgHand{*this, "imgHand"};
    Maybe<engine::Node> ndHand{*this, "ndHand"}, maskCorners{*this, "maskCorners"};
    bool animaEnd = false;  // touches are ignored until this is true

    // Loads the step's own layout, whose nodes keep their positions, or the default layout.
    void LoadLayout(const script::Table& tmpl);
    static bool UsesDefaultLayout(const script::Table& tmpl) { return tmpl["csb"].IsNil(); }

    // Places the highlight, the touch area and the hand as the step describes them, relative to a box on the
    // screen. Without a description they cover the box itself. Returns false when no hand points at it.
    bool PlaceHighlight(const engine::Rect& box, const script::Table& tmpl);

    // Blocks touches on the highlight until the first accepted touch in the touch area. `counted` runs
    // for every accepted touch.
    void ListenTouches(std::function<void()> counted = nullptr);
    // Blocks all touches from the game below. An accepted tap on the highlight runs `tapped`.
    void BlockTouches(std::function<void()> tapped);
    // Fades the hand in. Touches are accepted from then on.
    void ShowHand(std::function<void()> shown, float bob = handBob);

    static engine::NodePtr AddHalo(engine::Node& node, engine::Vec2 place);

  private:
    void SetHighlightBox(const engine::Rect& light);
};

void BobHand(engine::Node& hand, engine::Vec2 offset);
// Places the hand at the middle of the side "UP", "DOWN", "LEFT" or "RIGHT", so that it points into the box.
// Returns the direction in which it points. Any other name returns no value and doesn't move the hand.
std::optional<engine::Vec2> PlaceHand(engine::Node& hand, const engine::Rect& box,
                                      const std::string& direction);

engine::Rect ReadRect(const script::Table& rect);
engine::Rect WholeScreen();
// Returns the box of a step's target, or no value if the target is as wide or as high as the screen. The step
// then refers to the whole screen.
std::optional<engine::Rect> TargetBox(const engine::Node& target);
// Returns the point to which a step's positions are relative: "acPot" gives it in
// fractions of the box's size.
engine::Vec2 AnchorPointInBox(const engine::Rect& box, const script::Table& tmpl);
