#include "app/views/guide/guidescreen.h"

#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr const char* defaultLayout = "ui/guild/guild_background.csb";

void SetBox(Node& node, const Rect& box) {
    SetScreenBox(node, {box.x, box.y, std::max(0.f, box.width), std::max(0.f, box.height)});
}

}  // namespace

Rect ReadRect(const script::Table& rect) {
    if (!rect) return {};
    auto read = [&](const char* field) { return static_cast<float>(rect.Number(field)); };
    return {read("x"), read("y"), read("width"), read("height")};
}

Rect WholeScreen() {
    Size screen = TheEngine().VisibleSize();
    return {0, 0, screen.width, screen.height};
}

std::optional<Rect> TargetBox(const Node& target) {
    Rect box = target.WorldBox(), screen = WholeScreen();
    if (box.width >= screen.width || box.height >= screen.height) return {};
    return box;
}

Vec2 AnchorPointInBox(const Rect& box, const script::Table& tmpl) {
    script::Table share = tmpl.Sub("acPot");
    if (!share) return {box.x, box.y};
    return {box.x + static_cast<float>(share.Number("x")) * box.width,
            box.y + static_cast<float>(share.Number("y")) * box.height};
}

void GuideScreen::LoadLayout(const script::Table& tmpl) {
    createResourceNode(tmpl.Text("csb", defaultLayout));
    getResourceNode()->SetAnchor({0, 0});
    getResourceNode()->SetSize(TheEngine().VisibleSize());
    BindLayout();
    imgHand->SetOpacity(0);
}

bool GuideScreen::PlaceHighlight(const Rect& box, const script::Table& tmpl) {
    constexpr float margin = 8;
    Vec2 anchor = AnchorPointInBox(box, tmpl);
    auto from = [&](const char* field, float grown) {
        script::Table given = tmpl.Sub(field);
        if (!given) return Rect{box.x - grown, box.y - grown, box.width + 2 * grown, box.height + 2 * grown};
        Rect rect = ReadRect(given);
        return Rect{anchor.x + rect.x, anchor.y + rect.y, rect.width, rect.height};
    };
    const Rect screen = WholeScreen();
    constexpr float edge = 2;  // keeps the frame of the highlight on the screen
    Rect light = from("rect", margin);
    if (light.Intersects(screen))
        light = light.Intersection({edge, edge, screen.width - 2 * edge, screen.height - 2 * edge});
    SetHighlightBox(light);
    SetBox(*touchArea, from("touchArea", 0));
    Node& hand = ndHand ? *ndHand : *imgHand;
    const Vec2 corner = hand.Parent()->ToLocal({light.x, light.y});
    return PlaceHand(hand, {corner.x, corner.y, light.width, light.height}, tmpl.Text("direction"))
        .has_value();
}

void GuideScreen::SetHighlightBox(const Rect& light) {
    Rect screen = WholeScreen();
    SetBox(*imgTarget, light);
    if (maskCorners) SetBox(*maskCorners, light);
    SetBox(*maskLeft, {0, 0, light.x, screen.height});
    SetBox(*maskRight, {light.Right(), 0, screen.width - light.Right(), screen.height});
    SetBox(*maskTop, {light.x, light.Top(), light.width, screen.height - light.Top()});
    SetBox(*maskBottom, {light.x, 0, light.width, light.y});
}

std::optional<Vec2> PlaceHand(Node& hand, const Rect& box, const std::string& direction) {
    struct Side {
        const char* name;
        Vec2 in;
        float rotation;
    };
    // The hand's picture points down, so the hand isn't rotated at the upper side of the box.
    for (const Side& side :
         {Side{"UP", {0, -1}, 0}, {"DOWN", {0, 1}, 180}, {"LEFT", {1, 0}, -90}, {"RIGHT", {-1, 0}, 90}}) {
        if (direction != side.name) continue;
        hand.SetPosition(box.x + box.width * (1 - side.in.x) / 2, box.y + box.height * (1 - side.in.y) / 2);
        hand.SetRotation(side.rotation);
        return side.in;
    }
    return {};
}

void GuideScreen::ListenTouches(std::function<void()> counted) {
    ListenTouch({.dragPolicy = TouchListener::DragPolicy::Stops});
    imgTarget->SetTouchEnabled(true);
    imgTarget->SetSwallowTouches(true);
    touchArea->SetTouchEnabled(true);
    touchArea->SetSwallowTouches(false);
    touchArea->OnTouch([this, counted = std::move(counted)](Widget::TouchStep step, const Touch&) {
        if (step != Widget::TouchStep::Began || !animaEnd) return;
        imgTarget->SetSwallowTouches(false);
        if (counted) counted();
    });
}

void GuideScreen::BlockTouches(std::function<void()> tapped) {
    for (Widget* area : {&*imgTarget, &*touchArea}) {
        area->SetTouchEnabled(true);
        area->SetSwallowTouches(true);
    }
    touchArea->OnClick([this, tapped = std::move(tapped)] {
        if (animaEnd) tapped();
    });
}

void GuideScreen::ShowHand(std::function<void()> shown, float bob) {
    imgHand->Run(Sequence({FadeIn(0.1), Call([this, bob, shown = std::move(shown)] {
                               animaEnd = true;
                               BobHand(*imgHand, {0, -bob});
                               shown();
                           })}));
}

NodePtr GuideScreen::AddHalo(Node& node, Vec2 place) {
    auto halo = New<Node>();
    halo->SetPosition(place);
    node.AddChild(halo);
    SetSkeletonAnima(*halo, "skeleton/ui/guidehalo");
    return halo;
}

void BobHand(Node& hand, Vec2 offset) {
    constexpr double move = 0.5, rest = 1 / 6.0;
    Vec2 start = hand.Position();
    hand.Run(Forever(Sequence({MoveTo(move, start + offset), Wait(rest), MoveTo(move, start), Wait(rest)})));
}
