// The map of a country war: a graph of cities joined by roads, with fiefs, barriers and clouds.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/geometry.h"
#include "script/value.h"

// The key of a road contains both of its cities, with 12 bits each. Values below 4096 are cities.
constexpr int64_t BuildPathKey(int64_t from, int64_t to) { return (from & 4095) << 12 | (to & 4095); }
constexpr int64_t RoadKey(int64_t a, int64_t b) { return a < b ? BuildPathKey(a, b) : BuildPathKey(b, a); }
constexpr std::pair<int64_t, int64_t> GetPathCity(int64_t pathKey) {
    return {pathKey >> 12 & 4095, pathKey & 4095};
}
constexpr bool IsPathKey(int64_t place) { return (place & 0xfff000) != 0; }

struct WarMapConfig {
    static constexpr float areaSize = 256;  // size of the squares by which the map view looks up its content

    struct City {
        int64_t tmplid = 0;
        base::Vec2 pos;
        bool isWarCity = true;  // false for a castle that can be raided
        int64_t strangers = 0;  // the country whose lords have castles there
        bool isLost = false;
        // Frame in the sprite sheet "campaign". Its lower left corner is at `imgoffset`.
        std::string icon;
        base::Vec2 imgoffset, anchorT, anchorB;
        std::optional<base::Vec2> flagpos;
        std::vector<int64_t> neibour;  // neighbouring cities, in the order of the roads
    };
    struct Plot {
        int64_t tmplid = 0, cityId = 0;
        base::Vec2 pos, imgoffset;
        std::optional<base::Vec2> upPos;
        std::string func, icon;
    };
    struct Cloud {
        std::string tmplKey, icon;
        int64_t areaId = 0;  // id of a cloud area, or path key of a road
        base::Rect rect;
    };
    struct Barrier {
        // Path keys of both directions; `tmplKey` starts with the lower city id.
        int64_t tmplKey = 0, rvTmplKey = 0;
        int64_t cityA = 0, cityB = 0;
        base::Vec2 pos;
        bool isBarrier = false;  // while it is closed, clouds cover the cities behind it
        script::Table row;  // name, icon, monsterId, ...
    };
    struct Area {  // content of one square
        std::vector<City*> cities;
        std::vector<Plot*> plots;
        std::vector<Barrier*> barriers;
        std::vector<Cloud*> clouds;
    };

    int64_t id = 0;
    script::Table file;  // original data, which warmaptable.cpp extends for data scripts
    float width = 0, height = 0;
    std::map<int64_t, City> cities;
    std::map<int64_t, Plot> citySub;
    std::map<int64_t, Barrier> barriers;  // by tmplKey
    std::vector<Cloud> clouds;
    std::map<int64_t, int64_t> cityCloudMap;  // cloud area by city
    std::set<int64_t> bigCities;
    std::map<std::pair<int, int>, Area> areas;

    static std::pair<int, int> AreaOf(base::Vec2 pos);
    const City* Find(int64_t city) const;

    // Reads "config/war/map<id>.json", and the barriers in "config/war/warpathbreak.lua". Returns null if the
    // map doesn't exist.
    static std::shared_ptr<WarMapConfig> Read(int64_t mapId, const script::Table& barrierRows);
};
