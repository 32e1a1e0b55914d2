// The description of a world map, "worldmap/tiledmap/<map>.json": what stands where, and where one can walk.
//
// Places are map points: from the lower left corner, y up.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/geometry.h"
#include "script/value.h"

constexpr int areaSize = 512;  // the map's content comes and goes in squares of this size

// Things further down on the map are drawn over those behind them.
struct DrawingOrder {
    bool isFlat = false;  // lies on the ground, under everything
    float anchor = 0;     // the foot's height over the given line
    static DrawingOrder Of(const script::Table& thing);
    int At(float mapHeight, float y) const { return isFlat ? 0 : static_cast<int>(mapHeight - y - anchor); }
};

struct MapPicture {
    std::string image;
    base::Vec2 offset;
    DrawingOrder order;
};

// A building looks one of three ways; each part of it brings what it shows in each.
struct BuildingPart : MapPicture {
    struct Look {
        std::string image;
        std::vector<std::string> spines, particles, shows;
    };
    Look normal, occupied, opened;
    bool hidesImage = false;  // of the normal look
};

struct BuildEntry {
    int64_t id = 0;
    base::Vec2 position, anchorPoint;  // the foot
    base::Vec2 moveTarget;             // where visitors stand
    base::Vec2 hintposL, hintposR, hintposT, hintposB;
    base::Vec2 titleOffset;
    float radius = 0;  // of the fog that clears
    DrawingOrder order;
    std::vector<BuildingPart> parts;
    std::vector<std::string> skyAnima, groundAnima;
    std::string partical, soundid, altersoundid;
    bool undiscover = false, hidetitle = false, isFlip = false;

    base::Rect HintBox() const;  // around its own place
};

struct TreasureEntry {
    base::Vec2 position;
    std::string image;
    DrawingOrder order;
};

struct ObstacleEntry {
    std::string gid;
    base::Vec2 position;
    std::string refAreaTag;  // not empty: stands for an entry of that area
    int refAreaIdx = 0;      // from 1
};

struct ObstacleTemplate {
    std::string obstype = "base";
    bool hasPosition = false;  // else its entry's
    base::Vec2 position;
    std::vector<MapPicture> images;
};

// Four cells to a hexadecimal digit, from the top row down.
struct PathGridData {
    std::string data;
    std::vector<int64_t> obsid;
    std::unordered_map<int, int> covered;  // a cell's index in the data -> place in obsid, from 0
};

struct WorldMapConfig {
    explicit WorldMapConfig(const script::Table& source);  // throws when it has no size
    static bool Exists(int64_t mapId);
    static std::shared_ptr<const WorldMapConfig> Read(int64_t mapId);

    float width, height, tilewidth, tileheight;
    std::string soundid, startpos, rebornpos;
    std::map<std::string, BuildEntry> build;  // by template id
    std::map<std::string, TreasureEntry> treasure;
    std::unordered_map<std::string, std::vector<ObstacleEntry>> obsArea;
    std::unordered_map<std::string, ObstacleTemplate> obsTmpl;
    PathGridData pathminigrid;
    script::Table source;

    const BuildEntry* Building(int64_t id) const;
    // The entry, or the one that it stands for; null when that isn't there.
    const ObstacleEntry* Meant(const ObstacleEntry& entry) const;
    base::Vec2 TileCenter(const std::string& tile) const;  // "column,row" from the top left
    base::Vec2 FromEditor(base::Vec2 point) const { return {point.x, height - point.y}; }
};

base::Vec2 ReadOffset(const std::string& text);  // "40,-12"
std::string AreaKey(int x, int y);
