// Description of a world map, "worldmap/tiledmap/<map>.json": the objects on it and the walkable area.
//
// Positions are in map points, with the origin in the lower left corner and y pointing up.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/geometry.h"
#include "script/value.h"

constexpr int areaSize = 512;  // the map's content is loaded and unloaded in squares of this size

// Objects that are further down on the map are drawn over those behind them.
struct DrawingOrder {
    bool isFlat = false;  // lies on the ground, below everything else
    float anchor = 0;     // height of the object's base above its position
    static DrawingOrder Of(const script::Table& thing);
    int At(float mapHeight, float y) const { return isFlat ? 0 : static_cast<int>(mapHeight - y - anchor); }
};

struct MapPicture {
    std::string image;
    base::Vec2 offset;
    DrawingOrder order;
};

// A building has three looks. Each part defines what it shows in each of them.
struct BuildingPart : MapPicture {
    struct Look {
        std::string image;
        std::vector<std::string> spines, particles, shows;
    };
    Look normal, occupied, opened;
    bool hidesImage = false;  // the normal look doesn't show its `image`
};

struct BuildEntry {
    int64_t id = 0;
    base::Vec2 position, anchorPoint;  // `anchorPoint` is the building's base
    base::Vec2 moveTarget;             // where the player stands when visiting
    base::Vec2 hintposL, hintposR, hintposT, hintposB;
    base::Vec2 titleOffset;
    float radius = 0;  // radius in which the fog is cleared
    DrawingOrder order;
    std::vector<BuildingPart> parts;
    std::vector<std::string> skyAnima, groundAnima;
    std::string partical, soundid, altersoundid;
    bool undiscover = false, hidetitle = false, isFlip = false;

    base::Rect HintBox() const;  // relative to the building's position
};

struct TreasureEntry {
    base::Vec2 position;
    std::string image;
    DrawingOrder order;
};

struct ObstacleEntry {
    std::string gid;
    base::Vec2 position;
    std::string refAreaTag;  // if not empty, this entry refers to an entry of that area
    int refAreaIdx = 0;      // starting at 1
};

struct ObstacleTemplate {
    std::string obstype = "base";
    bool hasPosition = false;  // if false, the entry's position is used
    base::Vec2 position;
    std::vector<MapPicture> images;
};

// Each hexadecimal digit of `data` contains four cells, starting with the top row.
struct PathGridData {
    std::string data;
    std::vector<int64_t> obsid;
    std::unordered_map<int, int> covered;  // by cell index: index in `obsid`, starting at 0
};

struct WorldMapConfig {
    explicit WorldMapConfig(const script::Table& source);  // throws if the size is missing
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
    // Resolves a reference to another entry. Returns null if that entry doesn't exist.
    const ObstacleEntry* ResolveReference(const ObstacleEntry& entry) const;
    // `tile` is "column,row", counted from the top left.
    base::Vec2 TileCenter(const std::string& tile) const;
    base::Vec2 EditorPointToMap(base::Vec2 point) const { return {point.x, height - point.y}; }
};

base::Vec2 ReadOffset(const std::string& text);  // "40,-12"
std::string AreaKey(int x, int y);
