// The own teams of a fight of several, from above in the order in which they fight; a finger changes it.
#pragma once
#include <functional>
#include <vector>

#include "app/views/combat/soldierslots.h"

class TeamOrder {
  public:
    enum class Drag { UpAndDown, Freely };  // freely: a tap does nothing
    // What stands at a place of the layout and moves with its team.
    struct Slot {
        engine::Node* node;
        engine::Node* area;                // that takes the touch
        engine::Node* highlight = nullptr;  // while a team hangs over it
        SoldierSlots* soldiers = nullptr;   // a tap on one tells about it
        int number = 0;                     // in the layout
    };
    explicit TeamOrder(Drag drag) : drag_(drag) {}
    // Touches arrive on the slots' areas, or on a layer. It may lie over the slots: their buttons hear them, too.
    void Start(std::vector<Slot> slots, engine::Node* layer = nullptr);

    int Count() const { return static_cast<int>(order_.size()); }
    // Of the slot that stands there now; places count from 0.
    int NumberAt(int place) const { return At(place).number; }
    std::vector<int64_t> teams;  // record ids by place; 0: none

    std::function<void(int from, int to)> onSwap;  // two places have changed their teams
    std::function<void()> onChange;  // the finger has left a team
    std::function<void(int place)> onEmptyTap;
    std::function<void(bool held)> onHold;  // a finger rests on a slot, or leaves it

  private:
    const Slot& At(int place) const { return order_[static_cast<size_t>(place)]; }
    engine::Rect AreaAt(size_t place) const;
    int PlaceAt(engine::Vec2 world) const;  // -1: none
    void Listen(engine::Node& node);
    bool Began(engine::Vec2 world);
    void Moved(engine::Vec2 world);
    void Ended(engine::Vec2 world);
    void Lost();
    void Highlight(int place) const;
    void Settle() const;

    const Drag drag_;
    std::vector<Slot> order_;
    std::vector<engine::Vec2> places_;
    int dragged_ = -1, tapped_ = -1;
    engine::Vec2 from_;
    bool hasLeft_ = false;  // the team under the finger its place
};
