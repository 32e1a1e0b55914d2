// The player's teams for a fight with several teams, in fighting
// order. The player can reorder them by dragging.
#pragma once
#include <functional>
#include <vector>

#include "app/views/combat/soldierslots.h"

class TeamOrder {
  public:
    enum class Drag { UpAndDown, Freely };  // with `Freely`, taps do nothing
    // The layout's part for a team, which moves together with the team.
    struct Slot {
        engine::Node* node;
        engine::Node* area;  // touch area
        engine::Node* highlight = nullptr;  // visible while a team is dragged over the slot
        SoldierSlots* soldiers = nullptr;  // tapping a card shows its tooltip
        int number = 0;  // number in the layout
    };
    explicit TeamOrder(Drag drag) : drag_(drag) {}
    // Listens to touches on the slots' areas, or on `layer`. The layer may
    // cover the slots, whose buttons still work.
    void Start(std::vector<Slot> slots, engine::Node* layer = nullptr);

    int Count() const { return static_cast<int>(order_.size()); }
    // Layout number of the slot that is now at `place` (from 0).
    int NumberAt(int place) const { return SlotAt(place).number; }
    std::vector<int64_t> teams;  // record ids by place, 0 for an empty place

    std::function<void(int from, int to)> onSwap;  // after two places have swapped their teams
    std::function<void()> onChange;  // after every drag or tap on a team
    std::function<void(int place)> onEmptyTap;
    std::function<void(bool held)> onHold;  // when a touch on a slot begins and ends

  private:
    const Slot& SlotAt(int place) const { return order_[static_cast<size_t>(place)]; }
    engine::Rect AreaAt(size_t place) const;
    int PlaceAt(engine::Vec2 world) const;  // -1 if there is none
    void ListenToTouches(engine::Node& node);
    bool Began(engine::Vec2 world);
    void Moved(engine::Vec2 world);
    void Ended(engine::Vec2 world);
    void CancelTouch();
    void Highlight(int place) const;
    void SlideToPlaces() const;

    const Drag drag_;
    std::vector<Slot> order_;
    std::vector<engine::Vec2> places_;
    int dragged_ = -1, tapped_ = -1;
    engine::Vec2 from_;
    bool hasLeft_ = false;  // whether the dragged team has left its place
};
