// A rider on the map. What hides him lets him shine through.
#pragma once
#include <functional>
#include <string>

#include "engine/skeleton.h"

class MapFigure {
  public:
    // Stands on `node`, which lies on the ground; the copy over all else lies on the ground itself.
    MapFigure(engine::Node& node, engine::Node& holder, engine::Node& ground, float mapHeight);
    ~MapFigure();
    MapFigure(const MapFigure&) = delete;

    void Show(const std::string& folder);  // of the skeleton; "" for none
    void Turn(engine::Vec2 direction, const char* stance);  // "Stand" or "Move"
    void PlaceAt(engine::Vec2 point);
    void SetVisible(bool visible);
    void Follow();  // the copy fades with the figure
    std::function<void()> onHoof;

  private:
    engine::Node &node_, &holder_, &ground_;
    float mapHeight_;
    std::string folder_, playing_ = "StandRight";
    std::shared_ptr<engine::Skeleton> figure_, copy_;
};
