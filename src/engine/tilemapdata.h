// An orthogonal tile map in the TMX text format: layers as CSV, single tiles or packed, tile sets
// inside the file or next to it.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "base/geometry.h"

namespace engine {

struct TileMapData {
    // How a tile is mirrored, in the highest bits of its number. The diagonal mirroring is applied first.
    static constexpr uint32_t mirroredX = 0x80000000, mirroredY = 0x40000000, mirroredDiagonally = 0x20000000,
                              number = 0x1fffffff;

    struct TileSet {
        uint32_t first = 1, count = 0;
        int columns = 1, margin = 0, spacing = 0;
        base::Size tile, picture;
        // Game path; "" when each tile has a picture of its own, which objects can use but layers can't.
        std::string image;
        std::map<uint32_t, std::map<std::string, std::string>> properties;  // by the tile's index in the set
        base::Rect TileBox(uint32_t index) const;  // in the picture, y from the top
    };
    struct Layer {
        std::string name;
        std::vector<uint32_t> tiles;  // row after row from the top, 0 for none
        base::Vec2 offset;  // y up
        float opacity = 1;
        bool visible = true;
    };
    // Places are in the map's space: the origin at its lower left corner, y up.
    struct Object {
        int id = 0;
        std::string name, type;
        // Lower left corner; for a polygon, the point from which the file measures its corners.
        base::Vec2 position;
        base::Size size;
        float turn = 0;
        uint32_t tile = 0;  // number of a tile object's tile, with the mirroring bits
        bool visible = true;
        std::vector<base::Vec2> polygon, line;
        std::map<std::string, std::string> properties;
    };
    struct ObjectGroup {
        std::string name;
        base::Vec2 offset;  // y up
        std::vector<Object> objects;
    };

    int columns = 0, rows = 0;
    base::Size tile;
    std::vector<TileSet> sets;  // in the order of their first tile numbers
    std::vector<Layer> layers;
    std::vector<ObjectGroup> groups;
    std::map<std::string, std::string> properties;

    base::Size Pixels() const { return {columns * tile.width, rows * tile.height}; }
    const TileSet* TileSetOf(uint32_t tile) const;  // null for no tile
    std::map<std::string, std::string> PropertiesOf(uint32_t tile) const;
    const ObjectGroup* Group(const std::string& name) const;

    // `folder` ("worldmap/tiledmap/") is where pictures and tile sets are found. Throws
    // with name, place and cause.
    static TileMapData Read(const std::string& text, const std::string& folder, const std::string& name);
};

}  // namespace engine
