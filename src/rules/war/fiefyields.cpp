#include "rules/war/fiefyields.h"

#include "config/warmap.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityrecovery.h"

namespace {

void AddBonus(FiefYields& sum, int64_t race, int64_t kind, double value) {
    if (kind >= FiefYields::Damage && kind <= FiefYields::Magic)
        sum.bonus[race][static_cast<size_t>(kind)] += value;
}

void AddBonuses(FiefYields& sum, const config::warbuildinglevel& level) {
    if (level.Has("showIdx")) AddBonus(sum, level.race(), level.showIdx(), level.showVal());
    for (const script::Entry& race : level.show().Entries())
        for (const script::Entry& bonus : race.value.AsTable().Entries())
            AddBonus(sum, race.key.Int(), bonus.key.Int(), bonus.value.Number());
}

void AddBuilding(FiefYields& sum, const config::warbuilding& building, const PtrTo<record::warcity>& city,
                 bool castellan) {
    auto built =
        city ? OneRecord<record::warPrivateBuild>({.warcityId = city->dataId(), .tmplId = building.tmplid()})
             : nullptr;
    const config::warbuildinglevel level =
        War().GetWarCityBuildingUpgradeTmpl(building.tmplid()).Sub(built ? built->level() : 1);
    if (!level) return;
    if (building.buildtype() == CityBuilding::Yield)
        sum.hourly[level.cyType()] += FiefYield(level, castellan);
    if (building.buildtype() == CityBuilding::Strength) AddBonuses(sum, level);
}

}  // namespace

int64_t FiefYield(const config::warbuildinglevel& level, bool isCastellan, double seconds) {
    const double period = static_cast<double>(level.buildTime()),
                 share = 100 + War().GetWarBuildOreAddPrecent(level.cyType());
    if (period <= 0) return 0;
    const auto yield = static_cast<int64_t>(level.buildAmt() * seconds / period * share / 100);
    return isCastellan ? yield + yield * LogicGlobalDef.Int("War_CastellanIncomeIncrease") / 1000 : yield;
}

FiefYields SumFiefYields() {
    FiefYields sum;
    auto joiner = CampaignMapMgr::Joiner();
    for (const auto& fief : AllRecords<record::warplyPowerCity>()) {
        ++sum.fiefs;
        int64_t cityId = fief->cityId();
        if (!War().GetWarMapTmpl(cityId)) continue;
        auto city = OneRecord<record::warcity>({.cityId = cityId});
        bool castellan = joiner && joiner->castellanCityId() == cityId;
        for (const auto& building : War().GetWarCityBuildingTmpls(cityId, WarTables::Buildings::Private))
            AddBuilding(sum, building, city, castellan);
    }
    return sum;
}
