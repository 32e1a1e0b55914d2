#include "app/views/combat/teamorder.h"

#include "engine/action.h"
#include "engine/touch.h"
#include "engine/widget.h"

using namespace engine;

namespace {

constexpr int restZ = 0, draggedZ = 5;
constexpr float slip = Widget::slipDistance;

}  // namespace

void TeamOrder::Start(std::vector<Slot> slots, Node* layer) {
    order_ = std::move(slots);
    for (const Slot& slot : order_) {
        if (slot.soldiers) slot.soldiers->IgnoreTouches();
        places_.push_back(slot.node->Position());
        if (!layer) ListenToTouches(*slot.area);
    }
    teams.resize(order_.size());
    if (layer) ListenToTouches(*layer);
}

void TeamOrder::ListenToTouches(Node& node) {
    node.ListenTouch({.began = [this](const Touch& touch) { return Began(touch.position); },
                      .moved = [this](const Touch& touch) { Moved(touch.position); },
                      .ended = [this](const Touch& touch) { return Ended(touch.position), false; },
                      .cancelled = [this](const Touch&) { CancelTouch(); },
                      .swallow = false});
}

// Returns the touch area of the slot at `place`, as if the slot weren't being dragged.
Rect TeamOrder::AreaAt(size_t place) const {
    const Slot& slot = order_[place];
    const Size size = slot.area->GetSize();
    const auto local = [&](Vec2 corner) {
        return slot.node->Parent()->ToLocal(slot.area->ToWorld(corner)) - slot.node->Position() +
               places_[place];
    };
    const Vec2 lower = local({0, 0}), upper = local({size.width, size.height});
    return {lower.x, lower.y, upper.x - lower.x, upper.y - lower.y};
}

int TeamOrder::PlaceAt(Vec2 world) const {
    for (size_t i = 0; i < places_.size(); ++i)
        if (AreaAt(i).Contains(order_[i].node->Parent()->ToLocal(world))) return static_cast<int>(i);
    return -1;
}

void TeamOrder::Highlight(int place) const {
    for (int i = 0; i < Count(); ++i)
        if (SlotAt(i).highlight) SlotAt(i).highlight->SetVisible(i == place);
}

bool TeamOrder::Began(Vec2 world) {
    const int place = PlaceAt(world);
    if (place < 0 || dragged_ >= 0 || tapped_ >= 0) return false;
    (teams[static_cast<size_t>(place)] ? dragged_ : tapped_) = place;
    from_ = world;
    hasLeft_ = drag_ == Drag::UpAndDown;
    if (dragged_ >= 0) SlotAt(dragged_).node->SetZ(draggedZ);
    if (dragged_ >= 0 && hasLeft_) Highlight(dragged_);
    if (onHold) onHold(true);
    return true;
}

void TeamOrder::Moved(Vec2 world) {
    if (dragged_ < 0) return;
    hasLeft_ = hasLeft_ || from_.Distance(world) > slip;
    if (!hasLeft_) return;
    Node& team = *SlotAt(dragged_).node;
    const Vec2 rest = places_[static_cast<size_t>(dragged_)];
    team.SetPosition(drag_ == Drag::Freely ? team.Parent()->ToLocal(world)
                                           : Vec2{rest.x, rest.y + world.y - from_.y});
    Highlight(PlaceAt(world));
}

void TeamOrder::Ended(Vec2 world) {
    const int place = PlaceAt(world), dragged = std::exchange(dragged_, -1),
              tapped = std::exchange(tapped_, -1);
    if (onHold) onHold(false);
    if (tapped >= 0) {
        if (place == tapped && onEmptyTap) onEmptyTap(tapped);
        return;
    }
    if (dragged < 0) return;
    SlotAt(dragged).node->SetZ(restZ);
    if (place >= 0 && place != dragged && hasLeft_) {
        std::swap(order_[static_cast<size_t>(place)], order_[static_cast<size_t>(dragged)]);
        std::swap(teams[static_cast<size_t>(place)], teams[static_cast<size_t>(dragged)]);
        if (onSwap) onSwap(dragged, place);
    } else if (drag_ == Drag::UpAndDown && SlotAt(dragged).soldiers && from_.Distance(world) <= slip) {
        // Undoes a small movement of the finger.
        SlotAt(dragged).node->SetPosition(places_[static_cast<size_t>(dragged)]);
        SlotAt(dragged).soldiers->ShowHintAt(from_);
    }
    SlideToPlaces();
    if (onChange) onChange();
}

void TeamOrder::CancelTouch() {
    tapped_ = -1;
    if (onHold) onHold(false);
    if (const int dragged = std::exchange(dragged_, -1); dragged >= 0) SlotAt(dragged).node->SetZ(restZ);
    SlideToPlaces();
}

void TeamOrder::SlideToPlaces() const {
    Highlight(-1);
    for (size_t i = 0; i < order_.size(); ++i)
        if (order_[i].node->Position() != places_[i]) order_[i].node->Run(MoveTo(0.1, places_[i]));
}
