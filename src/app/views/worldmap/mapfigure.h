// A rider on the map. What stands before him lets him shine through.
#pragma once
#include <functional>
#include <string>

#include "engine/clipping.h"
#include "engine/skeleton.h"

class MapFigure {
  public:
    // Stands on `node`, which lies on the ground; the copy lies over all else there.
    MapFigure(engine::Node& node, engine::Node& holder, engine::Node& ground, float mapHeight);
    ~MapFigure();
    MapFigure(const MapFigure&) = delete;

    void Show(const std::string& folder);  // of the skeleton; "" for none
    void Turn(engine::Vec2 direction, const char* stance);  // "Stand" or "Move"
    void PlaceAt(engine::Vec2 point);
    void SetVisible(bool visible);
    void Follow();  // in each frame: the copy shows where the figure is hidden, and fades with it
    std::function<void()> onHoof;

  private:
    class Covers;
    void FindCovers();

    engine::Node &node_, &holder_, &ground_;
    float mapHeight_;
    std::string folder_, playing_ = "StandRight";
    std::shared_ptr<Covers> covers_;
    std::shared_ptr<engine::ClippingNode> window_;
    std::shared_ptr<engine::Skeleton> figure_, copy_;
};
