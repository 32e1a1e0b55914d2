#include "app/controls/hintbase.h"

#include <ranges>

#include "app/controls/app.h"
#include "app/controls/screenturn.h"
#include "app/controls/scriptmodule.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/grid.h"
#include "engine/lackedbuttons.h"
#include "engine/placement.h"
#include "engine/touch.h"
#include "script/bind.h"

using namespace engine;

namespace {

constexpr int shownTag = 138;  // marks the one tooltip of the running scene
const ScriptModule tagModule{"HintBase", {{"HintNodeTag", script::Field<shownTag>}}};
constexpr float gap = 20, edge = 10, roomBeside = 100;

std::vector<std::function<void()>> changeListeners;
void CallChangeListeners() {
    for (auto& listener : std::vector(changeListeners)) base::RunGuarded("tooltip", listener);
}

// The middle of an edge, as an anchor: (0.5, 1) is the middle of the upper edge.
Vec2 EdgeAnchor(HintSide side) {
    switch (side) {
        case HintSide::Left: return {0, 0.5f};
        case HintSide::Right: return {1, 0.5f};
        case HintSide::Up: return {0.5f, 1};
        case HintSide::Down: return {0.5f, 0};
        case HintSide::Auto: break;
    }
    return {0.5f, 0.5f};
}
Vec2 PointOn(const Rect& box, Vec2 edge) { return {box.x + box.width * edge.x, box.y + box.height * edge.y}; }
Vec2 DirectionOf(HintSide side) { return (EdgeAnchor(side) - Vec2{0.5f, 0.5f}) * 2; }
HintSide Opposite(HintSide side) {
    return side == HintSide::Left    ? HintSide::Right
           : side == HintSide::Right ? HintSide::Left
           : side == HintSide::Up    ? HintSide::Down
                                     : HintSide::Up;
}

// The part of the screen that the device's cutout doesn't cover.
Rect UncoveredScreen() {
    const Size screen = TheEngine().VisibleSize();
    const float cutout = TheDevice().cutout;
    return {cutout, 0, screen.width - 2 * cutout, screen.height};
}

Rect PanelBoxAt(const Rect& anchor, HintSide side, Size panel) {
    const Vec2 point = PointOn(anchor, EdgeAnchor(side)) + DirectionOf(side) * gap,
               edge = EdgeAnchor(Opposite(side));
    return {point.x - panel.width * edge.x, point.y - panel.height * edge.y, panel.width, panel.height};
}

bool HasRoom(const Rect& anchor, HintSide side, Size panel) {
    const Rect box = PanelBoxAt(anchor, side, panel), room = UncoveredScreen();
    if (side == HintSide::Left || side == HintSide::Right)
        return box.x >= room.x && box.Right() <= room.Right();
    return box.y >= room.y && box.Top() <= room.Top();
}

// Stacks the panel's children from its lower edge upwards, except for "image_bg", which is behind all of
// them. A panel that is a <Hint> in its layout does this itself.
void StackChildren(Node& panel) {
    if (dynamic_cast<Grid*>(&panel)) return;
    constexpr float between = 5, below = 26, above = 20, beside = 20;
    const auto isAtSide = [](const Node& child) { return child.Anchor().x == 0 || child.Anchor().x == 1; };
    const auto hasRule = [](const Node& child) {
        const auto* place = child.Attached<Placement>();
        return place && place->PlacesX();
    };
    // A child that is as wide as the panel doesn't count towards its width, or both would grow with each
    // change.
    const auto followsPanel = [](const Node& child) {
        const auto* place = child.Attached<Placement>();
        return place && ((place->left && place->right) || (place->width && place->width->share > 0));
    };
    std::vector<Node*> upwards;
    float width = 0, height = below - between + above;
    for (const NodePtr& child : panel.Children() | std::views::reverse) {
        if (!child->IsVisible() || child->IsNamed("image_bg")) continue;
        upwards.push_back(child.get());
        if (const auto* place = child->Attached<Placement>()) {
            Placement level = *place;
            level.top = level.bottom = level.centerY = level.height = {};
            child->Place(level);
        }
        const Rect box = child->Box();
        height += box.height + between;
        if (followsPanel(*child)) continue;
        width = std::max(
            width, hasRule(*child) || !isAtSide(*child) ? box.width + 2 * beside : box.Right() + beside);
    }
    if (width <= 0) width = panel.GetSize().width;
    panel.SetSize({width, height});
    float y = below;
    for (Node* child : upwards) {
        const Vec2 place = child->Position();
        const Rect box = child->Box();
        child->SetPosition(hasRule(*child) || isAtSide(*child) ? place.x : width * child->Anchor().x,
                           place.y + y - box.y);
        y += box.height + between;
    }
}

// How far a box must be moved to lie between `from` and `to`. A box that is too long then starts at `from`.
float ShiftIntoRange(float place, float length, float from, float to) {
    return std::max(std::min(to - edge - place - length, 0.f), from + edge - place);
}

}  // namespace

void HintBase::OnChange(Kept<void()> listener) { changeListeners.push_back(std::move(listener)); }

std::shared_ptr<HintBase> HintBase::ShownHint() {
    Node* scene = TheEngine().RunningScene();
    return scene ? std::dynamic_pointer_cast<HintBase>(scene->ChildByTag(shownTag)) : nullptr;
}

void HintBase::CloseHint() {
    if (auto shown = ShownHint()) shown->HideHint();
}

void HintBase::ShowHint(Vec2 point, HintSide side, Size anchorSize) {
    Node* scene = TheEngine().RunningScene();
    if (!scene) return;
    auto catcher = New<Node>();
    catcher->ListenTouch({[this](const Touch&) {
        HideHint();
        return true;
    }});
    AddChild(catcher, -1);
    point_ = point;
    side_ = side;
    anchorSize_ = anchorSize;
    UpdateContentSize();

    CloseHint();
    SetTag(shownTag);
    scene->AddChild(Self(), 3);
    screen_ = TheEngine().OnScreenChange([this] { HideHint(); });
    HoldScreen(*this, ScreenPriority::News);
    SetCascadeOpacity(true);
    SetEffectScale(0.4f);
    SetOpacity(51);
    Run(Parallel({Sequence({EffectScaleTo(0.1, 1.1f), EffectScaleTo(1 / 15.0, 1)}), FadeTo(0.1, 255)}));
    CallChangeListeners();
}

void HintBase::HideHint() {
    if (std::exchange(closing_, true)) return;
    ReleaseScreen(*this, ScreenPriority::News);
    SetTag(-1);
    StopActions();
    Run(Sequence(
        {Parallel({Sequence({EffectScaleTo(1 / 15.0, 1.1f), EffectScaleTo(0.1, 0.4f)}), FadeTo(0.1, 0)}),
         Call([this] {
             RemoveFromParent();
             CallChangeListeners();
         })}));
}

// The box of the tooltip's anchor. `point_` is the middle of the edge that `side_` names or, without a side,
// the middle of the box.
Rect HintBase::Anchor() const {
    const Vec2 edge = EdgeAnchor(side_);
    return {point_->x - anchorSize_.width * edge.x, point_->y - anchorSize_.height * edge.y,
            anchorSize_.width, anchorSize_.height};
}

HintSide HintBase::ChooseSide(const Rect& anchor, Size panel) const {
    const Size screen = TheEngine().VisibleSize();
    const Vec2 center{screen.width / 2, screen.height / 2}, point = PointOn(anchor, {0.5f, 0.5f});
    const Vec2 away{std::abs(center.x - point.x), std::abs(center.y - point.y)};
    const HintSide beside = center.x > point.x ? HintSide::Right : HintSide::Left;
    const HintSide above = center.y > point.y ? HintSide::Up : HintSide::Down;
    HintSide first = side_, second = Opposite(side_);
    // Prefers up or down near the upper and lower edges of the screen, and sideways near the left and right
    // ones.
    if (side_ == HintSide::Auto) {
        const bool isLevel = away.x > away.y;
        const bool isCramped = isLevel ? center.y - away.y < roomBeside : center.x - away.x < roomBeside;
        first = isLevel == isCramped ? above : beside;
        second = isLevel == isCramped ? beside : above;
    }
    for (HintSide side : {first, second, beside, above, Opposite(beside), Opposite(above)})
        if (HasRoom(anchor, side, panel)) return side;
    return first;
}

void HintBase::UpdateContentSize() {
    if (!point_) return;
    Node &panel = FindPart(*getResourceNode(), "panel_hint"),
         &arrow = FindPart(*getResourceNode(), "sprite_arrow");
    if (panel.Attached<Placement>()) panel.Place({});
    StackChildren(panel);
    const Rect anchor = Anchor(), room = UncoveredScreen();
    const HintSide side = ChooseSide(anchor, panel.GetSize());
    const Rect box = PanelBoxAt(anchor, side, panel.GetSize());
    Vec2 inwards{ShiftIntoRange(box.x, box.width, room.x, room.Right()),
                 ShiftIntoRange(box.y, box.height, room.y, room.Top())};
    const bool hasRoom = HasRoom(anchor, side, panel.GetSize());
    arrow.SetVisible(hasRoom);
    if (hasRoom) {  // without room, the panel may cover its anchor
        const Vec2 way = DirectionOf(side);
        inwards = {way.x == 0 ? inwards.x : 0, way.y == 0 ? inwards.y : 0};
    }

    // The view's origin is at the arrow; only the panel is moved inwards.
    arrow.SetRotation(side == HintSide::Up ? -90.f : side == HintSide::Down ? 90.f : 0.f);
    arrow.SetScale(std::copysign(arrow.ScaleX(), side == HintSide::Left ? -1.f : 1.f), arrow.ScaleY());
    panel.SetAnchor(EdgeAnchor(Opposite(side)));
    panel.SetPosition(inwards);
    SetPosition(PointOn(anchor, EdgeAnchor(side)) + DirectionOf(side) * gap);
}

void HintBase::ShowBeside(const Node& anchor, HintSide side) {
    const NodePtr shown = LayoutNodeFor(anchor);
    const Node& node = shown ? *shown : anchor;
    const Rect box = node.ToWorldTransform() * Rect{0, 0, node.GetSize().width, node.GetSize().height};
    ShowHint(PointOn(box, EdgeAnchor(side)), side, {box.width, box.height});
}

namespace {

void ShowAt(const ViewPtr& view, const Node& anchor, HintSide side) {
    dynamic_cast<HintBase&>(*view).ShowBeside(anchor, side);
}

}  // namespace

void HintString(const std::string& text, Node& anchor, HintSide side, float maximumWidth) {
    ShowAt(AppStatic->createView("base.view.uihintstring", text, maximumWidth), anchor, side);
}
void HintTitleString(const std::string& title, const std::string& text, Node& anchor, float maximumWidth) {
    ShowAt(AppStatic->createView("base.view.uihinttitlestring", title, text, maximumWidth), anchor,
           HintSide::Auto);
}
void SetHintString(Widget& button, const std::string& text, Node& anchor, HintSide side, float maximumWidth) {
    button.OnClick([text, &anchor, side, maximumWidth] { HintString(text, anchor, side, maximumWidth); });
}
void HintAutoShow(ViewBase& hint, const Node& node) {
    Rect box = node.WorldBox();
    dynamic_cast<HintBase&>(hint).ShowHint({box.x + box.width / 2, box.y + box.height / 2}, HintSide::Auto,
                                           {box.width, box.height});
}
