#include "app/views/worldmap/ui/mappointer.h"

#include <cmath>
#include <numbers>

#include "app/models/guide/guideplaces.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr double lookEvery = 0.3, fadeSeconds = 0.3;
constexpr int fadeInTag = 1, fadeOutTag = 2;

// Where the way from the middle of the screen leaves the rectangle.
Vec2 EdgePoint(const Rect& box, Vec2 from, Vec2 to) {
    Vec2 way = to - from;
    float reach = 1;
    auto limit = [&](float distance, float step) {
        if (step != 0 && distance / step > 0) reach = std::min(reach, distance / step);
    };
    limit(way.x > 0 ? box.x + box.width - from.x : box.x - from.x, way.x);
    limit(way.y > 0 ? box.y + box.height - from.y : box.y - from.y, way.y);
    return from + way * reach;
}

bool IsUnderHand(Vec2 place) {
    constexpr float reach = 60;
    const auto hand = HandsPlace();
    return hand && hand->Distance(place) < reach;
}

}  // namespace

MapPointer::MapPointer(Node& pointer, Node& anchor, Node& route, Node& banners)
    : pointer_(pointer), anchor_(anchor), route_(route), banners_(banners) {
    pointer.SetVisible(false);
    pointer.SetCascadeOpacity(true);
}

void MapPointer::Follow(const std::shared_ptr<Node>& host) {
    host_ = host;
    waited_ = lookEvery;
    pointer_.StopActions();
    pointer_.SetVisible(false);
    bool points = dynamic_cast<PointedMap*>(host.get()) != nullptr;
    route_.SetUpdate(points ? [this](double elapsed) { Look(elapsed); } : std::function<void(double)>());
}

void MapPointer::Go() {
    if (auto map = std::dynamic_pointer_cast<PointedMap>(host_.lock())) map->GoToPointerTarget();
}

void MapPointer::Look(double elapsed) {
    const Vec2 stands = pointer_.Parent()->ToWorld(pointer_.Position());
    if (pointer_.IsVisible() && IsUnderHand(stands)) Vanish();  // the hand has just come, or the map moves
    if ((waited_ += elapsed) <= lookEvery) return;
    auto map = std::dynamic_pointer_cast<PointedMap>(host_.lock());
    auto target = map ? map->PointerTarget() : std::nullopt;
    if (!target) return;
    waited_ = 0;
    Size screen = TheEngine().VisibleSize();
    bool isOnScreen =
        target->x >= 0 && target->y >= 0 && target->x <= screen.width && target->y <= screen.height;
    if (isOnScreen) return Fade(false);
    Vec2 middle{screen.width / 2, screen.height / 2}, way = *target - middle;
    const Rect track = route_.WorldBox(), banners = banners_.WorldBox();
    Vec2 place = EdgePoint(track, middle, *target);
    if (banners.Contains(place)) {  // on along the track, beside or below them
        const bool isBeside = banners.Right() - place.x < place.x - track.x + place.y - banners.y;
        place = isBeside ? Vec2{banners.Right(), track.Top()} : Vec2{track.x, banners.y};
    }
    if (IsUnderHand(place)) return Vanish();
    Fade(true);
    pointer_.SetPosition(pointer_.Parent()->ToLocal(place));
    anchor_.SetRotation(std::atan2(-way.x, -way.y) * 180 / std::numbers::pi_v<float>);
}

void MapPointer::Vanish() {
    pointer_.StopActions();
    pointer_.SetVisible(false);
}

void MapPointer::Fade(bool in) {
    if (in) {
        pointer_.StopAction(fadeOutTag);
        if (!pointer_.IsVisible()) pointer_.SetOpacity(0);
        pointer_.SetVisible(true);
        if (pointer_.Opacity() < 255 && !pointer_.IsActing(fadeInTag))
            pointer_.Run(FadeIn(fadeSeconds), fadeInTag);
    } else if (pointer_.IsVisible() && !pointer_.IsActing(fadeOutTag)) {
        pointer_.StopAction(fadeInTag);
        pointer_.Run(Sequence({FadeOut(fadeSeconds), Hide()}), fadeOutTag);
    }
}
