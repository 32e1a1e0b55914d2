// Objects on the map of the home city, and the state of its buildings. Shared by several screens.
#pragma once
#include <string>
#include <vector>

#include "base/geometry.h"
#include "config/city.h"
#include "record/names/city.h"
#include "rules/city/citymgr.h"

struct CityMapObject {
    enum Kind { Ornament, Building, Carriage };
    Kind kind;
    base::Vec2 pos;      // lowest point, in map points with y pointing up
    int64_t id = 0;      // building id, or currency of a carriage
    int64_t level = 0;   // level of a building; during construction, the level being built
    std::string icon{};  // frame in the sprite sheet "citybldg"; empty for a carriage
};

// All visible objects, from back to front.
std::vector<CityMapObject> ListCityMapObjects();

// The state of one of the player's buildings.
struct BuildingState {
    explicit BuildingState(const config::building& tmpl);
    config::building tmpl;
    PtrTo<record::homebuilding> record;  // null if it hasn't been built
    int64_t level;            // completed level
    int64_t upgradeTime = 0;  // server time when the current construction ends; 0 if none
    int64_t ShownLevel() const { return level + (upgradeTime ? 1 : 0); }
    // Requirements of the next level; null at the highest level.
    config::buildingstep NextLevelRow() const { return tmpl.upgrade().Sub(level); }
    bool IsKnown() const;          // true if it is built or its construction site is visible
    std::string Icon() const;      // for the map
    std::string IconForLists() const;  // for lists; pass it to SetIcon
};
BuildingState BuildingStateOf(int64_t building);
