// What stands on the map of the home city, and what may be done to it. Several screens ask the same
// questions.
#pragma once
#include <string>
#include <vector>

#include "base/geometry.h"
#include "rules/city/citymgr.h"

struct CityThing {
    enum Kind { Ornament, Building, Carriage };
    Kind kind;
    base::Vec2 pos;      // its lowest point, in points of the map, y upwards
    int64_t id = 0;      // the building, or a carriage's currency
    int64_t level = 0;   // of a building: the one that is being built, if any
    std::string icon{};  // a frame of the sheet "citybldg"; a carriage has none
};

// Everything that the player sees, what lies behind first.
std::vector<CityThing> ListCityThings();

// A building as the player has it.
struct BuildingState {
    explicit BuildingState(const script::Table& tmpl);
    script::Table tmpl;
    RecordPtr record;         // null before it is built
    int64_t level;            // reached
    int64_t upgradeTime = 0;  // server time at which the running work ends; 0: none
    int64_t ShownLevel() const { return level + (upgradeTime ? 1 : 0); }
    script::Table Step() const {
        return tmpl.Sub("upgrade").Sub(level);
    }                              // to the next level; none at the highest
    bool IsKnown() const;          // built, or the player may see where it will stand
    std::string Icon() const;      // on the map
    std::string ListIcon() const;  // in lists, for SetIcon
};
BuildingState StateOf(int64_t building);
