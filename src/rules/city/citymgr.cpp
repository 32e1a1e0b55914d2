#include "rules/city/citymgr.h"

#include <cmath>

#include "base/format.h"
#include "config/city.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/costmgr.h"
#include "rules/records/records.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"

namespace {
const ManagerClass<CityMgr> cityMgr{"city.citymgr"};
const ConfigCompletion buildings{"home/building", SetRowIds};
}  // namespace

ConfigTable<config::building> CityMgr::GetBuildingTmpls() { return Config<config::building>(); }
config::building CityMgr::GetBuildingTmpl(int64_t id) { return GetBuildingTmpls().Sub(id); }

config::building CityMgr::GetBuildingTmplOne(const script::Table& filter) {
    const std::vector<script::Entry> fields = filter.Entries();
    for (const config::building& building : GetBuildingTmpls().Rows()) {
        bool fits = true;
        for (const script::Entry& field : fields) fits = fits && building[field.key.Text()] == field.value;
        if (fits) return building;
    }
    return {};
}

config::building CityMgr::BuildingOfFunc(int func) {
    if (byFunc_.empty())
        for (const config::building& building : GetBuildingTmpls().Rows())
            byFunc_.try_emplace(static_cast<int>(building.func()), building);
    auto found = byFunc_.find(func);
    return found == byFunc_.end() ? script::Table() : found->second;
}

bool CityMgr::IsProducer(const config::building& building) {
    return building.type() == OreIncrease || (building.type() == Ore && building.func() == 0);
}

namespace {

bool StandsFromStart(const config::building& building) { return building.upgrade()[0].IsNil(); }

}  // namespace

int64_t CityMgr::GetBuildingLevel(int64_t id) {
    if (auto record = OneRecord<record::homebuilding>({.tmplId = id})) return record->level();
    const config::building building = GetBuildingTmpl(id);
    if (!building) throw script::Error(base::Format("can't find building tmpl %d", id));
    return StandsFromStart(building) ? 1 : 0;
}

int64_t CityMgr::LevelForConditions(const config::building& building) {
    auto record = OneRecord<record::homebuilding>({.tmplId = building.id()});
    int64_t level = record ? record->level() : 0;
    return level == 0 && StandsFromStart(building) ? 1 : level;
}

int64_t CityMgr::LevelOfFunc(int func) {
    config::building building = BuildingOfFunc(func);
    return building ? GetBuildingLevel(building.id()) : 0;
}

int CityMgr::GetWorkingAmount() {
    int working = 0;
    for (const auto& building : AllRecords<record::homebuilding>()) working += building->upgradeTime() > 0;
    return working;
}

int64_t CityMgr::GetFastBuildCostGold(double seconds) {
    const double left = std::max(0.0, seconds);
    return static_cast<int64_t>(std::ceil(left / (60 + std::sqrt(left) / 2)));
}

config::hireoffer CityMgr::GetBuyWorkerTmpl() {
    int64_t card = Activities().HaveMonthlyCard() ? LogicGlobalDef.Int("Vip_WorkerAmt") : 0;
    return Config("home/worker").Sub(PlayerRecord()->worker() + card);
}

config::hireoffer CityMgr::GetBuyTrainerTmpl() {
    int64_t card = Activities().HaveMonthlyCard() ? LogicGlobalDef.Int("Vip_TrainerAmt") : 0;
    return Config("home/trainer").Sub(PlayerRecord()->trainer() + card);
}

bool CityMgr::HaveBuildingCanBuild(int64_t mask) {
    return canBuild_[mask]([&] {
        return std::ranges::any_of(GetBuildingTmpls().Rows(),
                                   [&](const auto& tmpl) { return CanBuild(tmpl, mask); });
    });
}

bool CityMgr::CanBuild(const config::building& building, int64_t mask) {
    if (mask && !(building.showType() & mask)) return false;
    config::buildingstep step = building.upgrade().Sub(LevelForConditions(building));
    if (!step) return false;
    if (const config::buildinglevel needed = step.condition().build()) {
        const config::building other = GetBuildingTmpl(needed.build());
        if (!other || LevelForConditions(other) < needed.level()) return false;
    }
    return CostMgr::CanPay(ReadCosts(step.cost()));
}
