// Gives scripts in the game data the texts about a building's effects at any level.
#include "app/controls/scriptmodule.h"
#include "rules/city/buildingtexts.h"
#include "script/bind.h"

namespace {

template <BuildingInfo kind>
std::string InfoAt(const script::Table& tmpl, int64_t level, int line) {
    BuildingState building(tmpl);
    building.level = level;
    return BuildingInfoLine(building, line, kind);
}

const ScriptModule buildingInfoModule{"UIHallBuilding",
                                      {{"GetUpgradeInfo", script::Method<&InfoAt<BuildingInfo::Upgrade>>},
                                       {"GetMaxInfo", script::Method<&InfoAt<BuildingInfo::Max>>},
                                       {"GetZeroInfo", script::Method<&InfoAt<BuildingInfo::Zero>>}}};

}  // namespace
