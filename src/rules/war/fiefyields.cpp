#include "rules/war/fiefyields.h"

#include "record/season.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityrecovery.h"

using script::Table;

namespace {

void AddBonus(FiefYields& sum, int64_t race, int64_t kind, double value) {
    if (kind >= FiefYields::Damage && kind <= FiefYields::Magic)
        sum.bonus[race][static_cast<size_t>(kind)] += value;
}

void AddBonuses(FiefYields& sum, const Table& level) {
    if (level.Has("showIdx")) AddBonus(sum, level.Int("race"), level.Int("showIdx"), level.Number("showVal"));
    Table races = level.Sub("show");
    if (!races) return;
    for (const script::Entry& race : races.Entries())
        for (const script::Entry& bonus : race.value.AsTable().Entries())
            AddBonus(sum, race.key.Int(), bonus.key.Int(), bonus.value.Number());
}

void AddBuilding(FiefYields& sum, const Table& building, const PtrTo<record::warcity>& city, bool castellan) {
    auto built = city ? OneRecord<record::warPrivateBuild>(
                            {.warcityId = city->dataId(), .tmplId = building.Int("tmplid")})
                      : nullptr;
    Table level = War().GetWarCityBuildingUpgradeTmpl(building.Int("tmplid")).Sub(built ? built->level() : 1);
    if (!level) return;
    if (building.Int("buildtype") == CityBuilding::Yield)
        sum.hourly[level.Int("cyType")] += FiefYield(level, castellan);
    if (building.Int("buildtype") == CityBuilding::Strength) AddBonuses(sum, level);
}

}  // namespace

int64_t FiefYield(const Table& level, bool isCastellan, double seconds) {
    const double period = level.Number("buildTime"),
                 share = 100 + War().GetWarBuildOreAddPrecent(level.Int("cyType"));
    if (period <= 0) return 0;
    const auto yield = static_cast<int64_t>(level.Number("buildAmt") * seconds / period * share / 100);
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
        for (const Table& building : War().GetWarCityBuildingTmpls(cityId, WarTables::Buildings::Private))
            AddBuilding(sum, building, city, castellan);
    }
    return sum;
}
