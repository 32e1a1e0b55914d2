#include "rules/world/buildingmanager.h"

#include "base/log.h"
#include "config/lands.h"
#include "record/world.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/world/respoint.h"

namespace {
const ManagerClass<BuildingManager> buildingManager{"worldmap.buildingmanager"};
}

void BuildingManager::init() { caps_ = Config("worldmap/occupyresnum").Numbers(); }

PtrTo<record::building> BuildingManager::Find(int64_t id) {
    return OneRecord<record::building>({.tmplId = id});
}

config::lairlimit BuildingManager::GetMapMonsterLimitTmpl(int64_t id) {
    return Config<config::lairlimit>(id);
}

config::landplace BuildingManager::GetBuildingTmpl(int64_t id) {
    const config::landplace tmpl = Config<config::landplace>(id);
    if (id && !tmpl) printMismatch("can't find building tmpl %d", id);
    return tmpl;
}

bool BuildingManager::Has(int64_t id, int64_t status) {
    const auto record = Find(id);
    return record && record->status() & status;
}

std::optional<int64_t> BuildingManager::FightsLeft(const config::landplace& lair) {
    const int64_t group = lair.param();
    if (group <= 0) return {};
    const auto fought = OneRecord<record::mapMonsterLimit>({.tmplId = group});
    const int64_t used = fought && IsToday(fought->refreshTime()) ? fought->deadCount() : 0;
    return std::max<int64_t>(0, GetMapMonsterLimitTmpl(group).countLimit() - used);
}

int64_t BuildingManager::FieldLimitAtHallLevel(int64_t level) const {
    if (caps_.empty()) return 0;
    const double cap = caps_[static_cast<size_t>(std::clamp<int64_t>(level, 1, std::ssize(caps_)) - 1)];
    return static_cast<int64_t>(cap > 0 ? cap : caps_.back());
}

std::pair<int64_t, int64_t> BuildingManager::GetResLvOccypyNum() {
    const int64_t level = std::max<int64_t>(1, City().LevelOfFunc(CityMgr::BuildingFunc_Hall));
    return {FieldLimitAtHallLevel(level), FieldLimitAtHallLevel(level + 1)};
}

config::outpost BuildingManager::GetOutpostTmpl(int64_t id) { return Config<config::outpost>(id); }

std::vector<config::landplace> BuildingManager::GetResBuildingTmplList(int kind) {
    std::vector<config::landplace> found;
    for (const auto& record : AllRecords<record::respoint>()) {
        const config::landplace building = GetBuildingTmpl(record->buildId());
        const config::field point = building ? ResPoints().GetResPointTmpl(building.param()) : nullptr;
        if (point && point.yieldType() == kind + 1) found.push_back(building);
    }
    return found;
}

int64_t BuildingManager::GetOccupiedResNum() {
    int64_t held = 0;
    for (int kind = 1; kind <= 4; ++kind)
        for (const config::landplace& building : GetResBuildingTmplList(kind))
            held += IsBuildingOccupied(building.id());
    return held;
}

const script::Methods* BuildingManager::ScriptMethods() const {
    using script::Method;
    using script::Results;
    static const script::Methods methods{
        {"GetBuildingTmpl", Method<&BuildingManager::GetBuildingTmpl>},
        {"GetOutpostTmpl", Method<&BuildingManager::GetOutpostTmpl>},
        {"GetMapMonsterLimitTmpl", Method<&BuildingManager::GetMapMonsterLimitTmpl>},
        {"IsBuildingOccupied", Method<&BuildingManager::IsBuildingOccupied>},
        {"IsBuildingOpened", Method<&BuildingManager::IsBuildingOpened>},
        {"IsBuildingDiscovered", Method<&BuildingManager::IsBuildingDiscovered>},
        {"GetResLvOccypyNum", Method<[]() -> Results {
             const auto [now, next] = Buildings().GetResLvOccypyNum();
             return {now, next};
         }>},
        {"GetOccupiedResNum", Method<&BuildingManager::GetOccupiedResNum>},
        {"GetResBuildingTmplList", Method<&BuildingManager::GetResBuildingTmplList>},
    };
    return &methods;
}
