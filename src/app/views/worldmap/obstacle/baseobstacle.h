#pragma once
#include "engine/image.h"
#include "rules/world/mapconfig.h"

// A tree or a rock: pictures on the ground. When it leaves the screen, it is reused for the next one.
class BaseObstacle {
  public:
    explicit BaseObstacle(engine::Node& ground) : ground_(ground) {}
    void onUpdate(const ObstacleEntry& entry, const ObstacleTemplate& tmpl);
    void Clear();

  private:
    engine::Node& ground_;
    std::vector<std::shared_ptr<engine::Image>> iconAry_;
    int uses_ = 0;
};
