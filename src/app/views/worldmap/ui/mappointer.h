// Points at something that may lie outside the screen.
#pragma once
#include <optional>

#include "packages/mvc/scope.h"

// A map view that has something to point at: the player, or his country's home.
class PointedMap {
  public:
    virtual ~PointedMap() = default;
    virtual std::optional<engine::Vec2> PointerTarget() = 0;  // on the screen; nothing while there is none
    virtual void GoToPointerTarget() = 0;
};

class MapPointer {
  public:
    // The pointer moves on the lines from one node of `route` to the next, and from the last to the first; `anchor` is its
    // arrow, which points down at rest.
    MapPointer(engine::Node& pointer, engine::Node& anchor, const Members<engine::Node>& route);
    void Follow(const std::shared_ptr<engine::Node>& host);  // a PointedMap; anything else hides the pointer
    void Go();

  private:
    void Look(double elapsed);
    void Vanish();  // at once
    void Fade(bool in);

    engine::Node &pointer_, &anchor_;
    const Members<engine::Node>& route_;
    std::weak_ptr<engine::Node> host_;
    double waited_ = 0;
};
