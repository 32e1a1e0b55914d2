#include "app/views/worldmap/ui/mappointer.h"

#include <cmath>
#include <numbers>

#include "app/models/guide/guideplaces.h"
#include "app/models/worldmap/navmesh/shapes.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr double lookEvery = 0.3, fadeSeconds = 0.3;
constexpr int fadeInTag = 1, fadeOutTag = 2;

// Returns the point where the line from the middle of the screen to the target crosses the track.
std::optional<Vec2> CrossingWithTrack(const Members<Node>& route, Vec2 from, Vec2 to) {
    shapes::Polygon track;
    for (const Node& marker : route) track.vertexs.emplace_back(marker.Parent()->ToWorld(marker.Position()));
    const auto crossing = shapes::polygon_intersect_line(track, {from, to});
    return crossing ? std::optional<Vec2>(*crossing) : std::nullopt;
}

bool IsUnderHand(Vec2 place) {
    constexpr float reach = 60;
    const auto hand = HandPosition();
    return hand && hand->Distance(place) < reach;
}

}  // namespace

MapPointer::MapPointer(Node& pointer, Node& anchor, const Members<Node>& route)
    : pointer_(pointer), anchor_(anchor), route_(route) {
    pointer.SetVisible(false);
    pointer.SetCascadeOpacity(true);
}

void MapPointer::SetMap(const std::shared_ptr<Node>& host) {
    if (host && host == host_.lock()) return;  // avoids a flicker
    host_ = host;
    waited_ = lookEvery;
    pointer_.StopActions();
    pointer_.SetVisible(false);
    bool points = dynamic_cast<PointedMap*>(host.get()) != nullptr;
    pointer_.SetUpdate(points ? [this](double elapsed) { MovePointer(elapsed); }
                              : std::function<void(double)>());
}

void MapPointer::GoToTarget() {
    if (auto map = std::dynamic_pointer_cast<PointedMap>(host_.lock())) map->GoToPointerTarget();
}

void MapPointer::MovePointer(double elapsed) {
    const Vec2 stands = pointer_.Parent()->ToWorld(pointer_.Position());
    // The pointer vanishes under the guide's hand, which has just appeared or has moved with the map.
    if (pointer_.IsVisible() && IsUnderHand(stands)) Vanish();
    if ((waited_ += elapsed) <= lookEvery) return;
    auto map = std::dynamic_pointer_cast<PointedMap>(host_.lock());
    auto target = map ? map->PointerTarget() : std::nullopt;
    if (!target) return;
    waited_ = 0;
    Size screen = TheEngine().VisibleSize();
    bool isOnScreen =
        target->x >= 0 && target->y >= 0 && target->x <= screen.width && target->y <= screen.height;
    if (isOnScreen) return FadePointer(false);
    Vec2 middle{screen.width / 2, screen.height / 2}, way = *target - middle;
    const Vec2 place = CrossingWithTrack(route_, middle, *target).value_or(stands);
    if (IsUnderHand(place)) return Vanish();
    FadePointer(true);
    pointer_.SetPosition(pointer_.Parent()->ToLocal(place));
    anchor_.SetRotation(std::atan2(-way.x, -way.y) * 180 / std::numbers::pi_v<float>);
}

void MapPointer::Vanish() {
    pointer_.StopActions();
    pointer_.SetVisible(false);
}

void MapPointer::FadePointer(bool in) {
    if (in) {
        pointer_.StopAction(fadeOutTag);
        if (!pointer_.IsVisible()) pointer_.SetOpacity(0);
        pointer_.SetVisible(true);
        if (pointer_.Opacity() < 255 && !pointer_.IsRunningAction(fadeInTag))
            pointer_.Run(FadeIn(fadeSeconds), fadeInTag);
    } else if (pointer_.IsVisible() && !pointer_.IsRunningAction(fadeOutTag)) {
        pointer_.StopAction(fadeInTag);
        pointer_.Run(Sequence({FadeOut(fadeSeconds), Hide()}), fadeOutTag);
    }
}
