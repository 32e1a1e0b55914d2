// An arrow that points at something outside of the screen.
#pragma once
#include <optional>

#include "packages/mvc/scope.h"

// A map view with a target for the pointer, e.g. the player's marker or the country's home.
class PointedMap {
  public:
    virtual ~PointedMap() = default;
    // In screen coordinates; empty if there is no target.
    virtual std::optional<engine::Vec2> PointerTarget() = 0;
    virtual void GoToPointerTarget() = 0;
};

class MapPointer {
  public:
    // The pointer moves along the lines from one node of `route` to the next, and from the last to the first.
    // `anchor` is its arrow, which points down when it isn't rotated.
    MapPointer(engine::Node& pointer, engine::Node& anchor, const Members<engine::Node>& route);
    void SetMap(const std::shared_ptr<engine::Node>& host);  // a PointedMap; anything else hides the pointer
    void GoToTarget();

  private:
    void MovePointer(double elapsed);
    void Vanish();  // without fading
    void FadePointer(bool in);

    engine::Node &pointer_, &anchor_;
    const Members<engine::Node>& route_;
    std::weak_ptr<engine::Node> host_;
    double waited_ = 0;
};
