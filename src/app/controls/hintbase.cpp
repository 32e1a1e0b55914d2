#include "app/controls/hintbase.h"

#include "app/controls/app.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/touch.h"

using namespace engine;

namespace {

constexpr int shownTag = 138;  // marks the one tooltip of the running scene
constexpr float gap = 20, edge = 10, roomBeside = 100;

std::vector<std::function<void()>> followers;
void TellFollowers() {
    for (auto& listener : std::vector(followers)) base::Guarded("tooltip", listener);
}

// How far a panel must be moved so that it stays on a screen of this length; the near edge wins.
float Inwards(float place, float length, float screen) {
    return std::max(std::min(screen - place - edge - length / 2, 0.f), length / 2 - (place - edge));
}

}  // namespace

void HintBase::OnChange(std::function<void()> listener) { followers.push_back(std::move(listener)); }

std::shared_ptr<HintBase> HintBase::Shown() {
    Node* scene = TheEngine().RunningScene();
    return scene ? std::dynamic_pointer_cast<HintBase>(scene->ChildByTag(shownTag)) : nullptr;
}

void HintBase::CloseHint() {
    if (auto shown = Shown()) shown->HideHint();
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
    SetCascadeOpacity(true);
    SetScale(0.4f);
    SetOpacity(51);
    Run(Parallel({Sequence({ScaleTo(0.1, 1.1f), ScaleTo(1 / 15.0, 1)}), FadeTo(0.1, 255)}));
    TellFollowers();
}

void HintBase::HideHint() {
    if (std::exchange(closing_, true)) return;
    SetTag(-1);
    StopActions();
    Run(Sequence(
        {Parallel({Sequence({ScaleTo(1 / 15.0, 1.1f), ScaleTo(0.1, 0.4f)}), FadeTo(0.1, 0)}), Call([this] {
             RemoveFromParent();
             TellFollowers();
         })}));
}

HintSide HintBase::ChooseSide(Vec2& point, Size panel) const {
    Size screen = TheEngine().VisibleSize();
    Vec2 center{screen.width / 2, screen.height / 2}, half{anchorSize_.width / 2, anchorSize_.height / 2};
    Vec2 away{std::abs(center.x - point.x), std::abs(center.y - point.y)};
    HintSide beside = center.x > point.x ? HintSide::Right : HintSide::Left;
    HintSide above = center.y > point.y ? HintSide::Up : HintSide::Down;
    bool fitsBeside = center.x + away.x - half.x >= panel.width + gap && center.y - away.y >= roomBeside;
    bool fitsAbove = center.y + away.y - half.y >= panel.height + gap && center.x - away.x >= roomBeside;
    HintSide side = away.x > away.y ? (fitsBeside ? beside : above) : (fitsAbove ? above : beside);
    if (side == HintSide::Right) point.x += half.x;
    if (side == HintSide::Left) point.x -= half.x;
    if (side == HintSide::Up) point.y += half.y;
    if (side == HintSide::Down) point.y -= half.y;
    return side;
}

void HintBase::UpdateContentSize() {
    if (!point_) return;
    NodePtr panel = getResourceNode()->Find("panel_hint"), arrow = getResourceNode()->Find("sprite_arrow");
    if (!panel || !arrow) throw std::runtime_error(getName() + ": a tooltip's layout is a <Hint>");
    Size size = panel->GetSize(), screen = TheEngine().VisibleSize();
    Vec2 point = *point_;
    HintSide side = side_ == HintSide::Auto ? ChooseSide(point, size) : side_;
    float x = Inwards(point.x, size.width, screen.width), y = Inwards(point.y, size.height, screen.height);

    // The view's origin is where the arrow stands; only the panel is moved inwards.
    bool isLeft = side == HintSide::Left, isUp = side == HintSide::Up, isDown = side == HintSide::Down;
    arrow->SetRotation(isUp ? -90.f : isDown ? 90.f : 0.f);
    arrow->SetScale(isLeft ? -1.f : 1.f, 1);
    panel->SetAnchor(isUp ? Vec2{0.5f, 0} : isDown ? Vec2{0.5f, 1} : isLeft ? Vec2{1, 0.5f} : Vec2{0, 0.5f});
    panel->SetPosition(isUp || isDown ? Vec2{x, 0} : Vec2{0, y});
    SetPosition(point + (isUp     ? Vec2{0, gap}
                         : isDown ? Vec2{0, -gap}
                         : isLeft ? Vec2{-gap, 0}
                                  : Vec2{gap, 0}));
}

namespace {

void ShowAt(const ViewPtr& view, Node& anchor, HintSide side) {
    auto [width, height] = anchor.GetSize();
    Vec2 place{width / 2, height / 2};
    if (side == HintSide::Left) place.x = 0;
    if (side == HintSide::Right) place.x = width;
    if (side == HintSide::Up) place.y = height;
    if (side == HintSide::Down) place.y = 0;
    dynamic_cast<HintBase&>(*view).ShowHint(anchor.ToWorld(place), side,
                                            side == HintSide::Auto ? anchor.GetSize() : Size{});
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
