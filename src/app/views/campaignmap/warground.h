// The war map's landscape: ground, roads and objects beside them. Roads and objects are created square by
// square as the camera comes near.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "app/controls/arearange.h"
#include "engine/image.h"

class WarGround {
  public:
    static constexpr float areaSize = 512;

    WarGround(engine::Node& layer, int64_t mapId);
    void ShowAreas(const AreaRange& range);
    bool BuildNearestArea();  // builds one square; false if none is queued

  private:
    using AreaKey = std::pair<int, int>;
    struct Obstacle {  // shared by all squares that it overlaps
        std::string kind;
        engine::Vec2 place;
        engine::Size size;
        std::vector<std::shared_ptr<engine::Image>> sprites;
        int areas = 0;  // number of shown squares with this object
    };
    struct Piece {
        std::string frame;
        engine::Vec2 offset;
        int z;
    };
    struct Area {
        std::vector<Obstacle*> obstacles;
        std::vector<int64_t> roads;
        engine::NodePtr points;  // points of its roads; null until they are built
        bool isShown = false;
    };
    void ReadObstacles(const std::string& file);
    void ReadRoads(const std::string& file);
    void Show(Area& area, bool shown);
    void ShowObstacles(Area& area, bool shown);
    void BuildRoads(AreaKey key, Area& area);

    engine::NodePtr obstacleLayer_, roadLayer_;
    std::map<std::string, std::vector<Piece>> kinds_;
    std::vector<std::unique_ptr<Obstacle>> obstacles_;
    std::map<int64_t, std::vector<engine::Vec2>> roads_;
    std::map<AreaKey, Area> areas_;
    std::vector<AreaKey> waiting_;
    AreaRange shown_;
};
