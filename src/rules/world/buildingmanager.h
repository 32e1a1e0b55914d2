// The buildings of the world maps: what they are, and what the player has done with them.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/config.h"

namespace BUILDING_STATUS {
enum : int64_t {
    OCCUPIED = 1,  // the player holds it
    OPENED = 2,    // one can walk through it
};
}

class BuildingManager final : public ManagerBase {
  public:
    void init() override;

    script::Table GetBuildingTmpl(int64_t id);  // reports a missing one
    script::Table GetOutpostTmpl(int64_t id) { return Config("worldmap/outpost", id); }
    script::Table GetMapMonsterLimitTmpl(int64_t id) { return Config("worldmap/mapmonsterlimit", id); }

    // By the building's template id. A building with a record has been discovered.
    static RecordPtr Find(int64_t id) { return OneRecord("building", {{"tmplId", id}}); }
    bool IsBuildingOccupied(int64_t id) const { return Has(id, BUILDING_STATUS::OCCUPIED); }
    bool IsBuildingOpened(int64_t id) const { return Has(id, BUILDING_STATUS::OPENED); }
    bool IsBuildingDiscovered(int64_t id) const { return Find(id) != nullptr; }

    // How often the monsters of a lair may be fought today: its group has a limit, or none.
    std::optional<int64_t> FightsLeft(const script::Table& lair);

    // How many fields that yield something the player may hold, now and with the next level of his hall.
    std::pair<int64_t, int64_t> GetResLvOccypyNum();
    int64_t FieldsAtHallLevel(int64_t level) const;
    int64_t GetOccupiedResNum();
    std::vector<script::Table> GetResBuildingTmplList(int kind);  // 1 coin, 2 wood, 3 stone, 4 iron

    const script::Methods* ScriptMethods() const override;

  private:
    static bool Has(int64_t id, int64_t status);

    std::vector<double> caps_;  // by the hall's level
};

inline BuildingManager& Buildings() { return GetManager<BuildingManager>(); }
