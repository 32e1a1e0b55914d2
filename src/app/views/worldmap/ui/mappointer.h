// Points at something that may lie outside the screen.
#pragma once
#include <optional>

#include "engine/node.h"

// A map view that has something to point at: the player, or his country's home.
class PointedMap {
  public:
    virtual ~PointedMap() = default;
    virtual std::optional<engine::Vec2> PointerTarget() = 0;  // on the screen; nothing while there is none
    virtual void GoToPointerTarget() = 0;
};

class MapPointer {
  public:
    // The pointer moves along the edge of `route` and round `banners` in its upper left corner; `anchor` is its
    // arrow, which points down at rest.
    MapPointer(engine::Node& pointer, engine::Node& anchor, engine::Node& route, engine::Node& banners);
    void Follow(const std::shared_ptr<engine::Node>& host);  // a PointedMap; anything else hides the pointer
    void Go();

  private:
    void Look(double elapsed);
    void Vanish();  // at once
    void Fade(bool in);

    engine::Node &pointer_, &anchor_, &route_, &banners_;
    std::weak_ptr<engine::Node> host_;
    double waited_ = 0;
};
