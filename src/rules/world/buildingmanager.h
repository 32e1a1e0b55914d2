// Buildings on the world maps: their templates, and their state for the player.
#pragma once
#include "config/names/lands.h"
#include "record/names/world.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

namespace BUILDING_STATUS {
enum : int64_t {
    OCCUPIED = 1,  // the player holds it
    OPENED = 2,    // the player can pass through it
};
}

class BuildingManager final : public ManagerBase {
  public:
    void init() override;

    config::landplace GetBuildingTmpl(int64_t id);  // a missing template is reported
    config::outpost GetOutpostTmpl(int64_t id);
    config::lairlimit GetMapMonsterLimitTmpl(int64_t id);

    // `id` is the building's template id. A building has a record if it has been discovered.
    static PtrTo<record::building> Find(int64_t id);
    bool IsBuildingOccupied(int64_t id) const { return Has(id, BUILDING_STATUS::OCCUPIED); }
    bool IsBuildingOpened(int64_t id) const { return Has(id, BUILDING_STATUS::OPENED); }
    bool IsBuildingDiscovered(int64_t id) const { return Find(id) != nullptr; }

    // How many more times the monsters of a lair can be fought today. Empty if its group has no limit.
    std::optional<int64_t> FightsLeft(const config::landplace& lair);

    // Number of resource fields that the player may hold with the current and with the next level of the
    // hall.
    std::pair<int64_t, int64_t> GetResLvOccypyNum();
    int64_t FieldLimitAtHallLevel(int64_t level) const;
    int64_t GetOccupiedResNum();
    // `kind`: 1 coin, 2 wood, 3 stone, 4 iron
    std::vector<config::landplace> GetResBuildingTmplList(int kind);

    const script::Methods* ScriptMethods() const override;

  private:
    static bool Has(int64_t id, int64_t status);

    std::vector<double> caps_;  // maximum number of resource fields, by level of the hall
};

inline BuildingManager& Buildings() { return GetManager<BuildingManager>(); }
