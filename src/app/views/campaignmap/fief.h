// The player's building on a fief of a large war city.
#pragma once
#include "config/warmap.h"
#include "engine/node.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"
#include "rules/war/cityrecovery.h"

struct Fief {
    explicit Fief(int64_t plot);
    config::warbuildinglevel Row() const { return levels.Sub(level); }
    bool HasNextLevel() const { return static_cast<bool>(levels.Sub(level + 1)); }
    bool IsNextLevelAllowed() const { return level < limit; }  // the player's title allows the next level
    bool CanUpgrade() const { return record && HasNextLevel() && IsNextLevelAllowed(); }
    double CostToAllowedLevel() const;  // in silver, for all levels that the title allows

    bool HasYield() const { return building.buildtype() == CityBuilding::Yield; }
    bool IsYieldReady() const;
    bool IsStorageFull() const;

    config::warbuilding building;
    ConfigTable<config::warbuildinglevel> levels;
    PtrTo<record::warPrivateBuild> record;  // null if the player has no building there
    int64_t level = 1, limit = 0;
};

// Collects the available yield of all fiefs and shows it.
void CollectFiefs(engine::Node& owner);
