// What the overlays have in common that dim the screen around one place: the highlight, the hand, and an area
// whose taps reach the game below. Places are the screen's, (0, 0) at its lower left.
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
    bool animaEnd = false;  // touches count

    // A step may bring a layout of its own, whose nodes stay where it puts them.
    void Load(const script::Table& tmpl);
    static bool PlacesNodes(const script::Table& tmpl) { return tmpl["csb"].IsNil(); }

    // Everything that a step names, seen from a box on the screen; without a place of its own, that box. False when no hand points at it.
    bool PlaceIn(const engine::Rect& box, const script::Table& tmpl);

    // The highlight keeps touches from the game until one counts; `counted` runs for each that does.
    void ListenTouches(std::function<void()> counted = nullptr);
    // Nothing below hears of a touch; a tap on the area runs this.
    void TakeTaps(std::function<void()> tapped);
    // It fades in, and from then on touches count.
    void ShowHand(std::function<void()> shown, float bob = handBob);

    static engine::NodePtr AddHalo(engine::Node& node, engine::Vec2 place);

  private:
    void Frame(const engine::Rect& light);
};

void Bob(engine::Node& hand, engine::Vec2 offset);
// At the middle of the side that "UP", "DOWN", "LEFT" or "RIGHT" names, pointing into the box. Gives the way
// that it points; nothing for another name, which leaves the hand alone.
std::optional<engine::Vec2> PlaceHand(engine::Node& hand, const engine::Rect& box,
                                      const std::string& direction);

engine::Rect ReadRect(const script::Table& rect);
engine::Rect WholeScreen();
// The box of a step's target; no value when it is as wide or as high as the screen, which then stands for it.
std::optional<engine::Rect> TargetBox(const engine::Node& target);
// The corner of a step's highlight: from a point of the box, told in shares of its size.
engine::Vec2 AnchorIn(const engine::Rect& box, const script::Table& tmpl);
