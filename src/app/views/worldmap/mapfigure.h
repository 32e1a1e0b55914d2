// A rider on the map. Where objects hide the rider, a translucent copy shows.
#pragma once
#include <functional>
#include <string>

#include "engine/clipping.h"
#include "engine/skeleton.h"

class MapFigure {
  public:
    // The figure stands on `node`, which is a child of `ground`. The copy is drawn above everything else
    // there.
    MapFigure(engine::Node& node, engine::Node& holder, engine::Node& ground, float mapHeight);
    ~MapFigure();
    MapFigure(const MapFigure&) = delete;

    void Show(const std::string& folder);  // folder of the skeleton; "" for none
    void Turn(engine::Vec2 direction, const char* stance);  // "Stand" or "Move"
    void PlaceAt(engine::Vec2 point);
    void SetVisible(bool visible);
    // Call in each frame: shows the copy where the figure is hidden, and gives it the figure's opacity.
    void UpdateCopy();
    std::function<void()> onHoof;

  private:
    class Covers;
    void FindCoveringThings();

    engine::Node &node_, &holder_, &ground_;
    float mapHeight_;
    std::string folder_, playing_ = "StandRight";
    std::shared_ptr<Covers> covers_;
    std::shared_ptr<engine::ClippingNode> window_;
    std::shared_ptr<engine::Skeleton> figure_, copy_;
};
