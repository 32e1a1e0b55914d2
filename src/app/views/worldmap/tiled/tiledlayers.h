// Layers of a world map that is drawn as one tile map. The scene tells them which areas come into view.
#pragma once
#include <map>
#include <set>

#include "engine/image.h"
#include "engine/tilemapdata.h"
#include "packages/mvc/viewbase.h"

struct TiledGround {
    static constexpr float areaSize = 512;  // edge length of an area
    std::shared_ptr<const engine::TileMapData> m_tiledMap;
    // Place of the player's marker, empty until it exists.
    std::function<std::optional<engine::Vec2>()> player;
};

// Clouds over everything. They disappear for good where the player has been.
class TiledClouds final : public ViewBase {
  public:
    void initByMap(const TiledGround& ground);
    void UpdateArea(int x, int y, bool isShown);
    int Count() const { return static_cast<int>(shown_.size()); }

  private:
    struct Range {
        int left, right, bottom, top;
    };
    Range RangeOf(const engine::Rect& box) const;
    void HideCloudsAround(engine::Vec2 around);
    void HideCloud(int cell);

    TiledGround ground_;
    int columns_ = 0, rows_ = 0;
    std::set<int> cleared_;
    std::map<int, std::shared_ptr<engine::Image>> shown_;  // by cell
    std::vector<std::shared_ptr<engine::Image>> idle_;
};

// Ground, roads and shadows: pictures that are objects of the tile map.
class RoadLayer final : public ViewBase {
  public:
    void initByMap(const TiledGround& ground);
    void UpdateArea(int x, int y, bool isShown);
    int Count() const { return visible_; }

  private:
    struct Thing {
        const engine::TileMapData::Object* object;
        engine::Node* layer;
        engine::NodePtr node;
        int areas = 0;  // number of shown areas that contain it
    };
    engine::NodePtr Make(const Thing& thing) const;

    TiledGround ground_;
    std::vector<Thing> things_;
    std::map<std::pair<int, int>, std::vector<size_t>> areas_;
    int visible_ = 0;
};
