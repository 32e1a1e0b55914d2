#include "rules/world/gathering.h"

#include <algorithm>
#include <cmath>

#include "config/city.h"
#include "config/lands.h"
#include "record/alliance.h"
#include "record/country.h"
#include "record/world.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/respoint.h"

namespace {

double ProducedAmount(double seconds, double amount, double period) {
    return period > 0 ? std::floor(amount * seconds / period) : 0;
}

double CityProduction(int currency, double seconds) {
    double sum = 0;
    for (const config::building& building : City().GetBuildingTmpls().Rows()) {
        if (!CityMgr::IsProducer(building) || building.param() != currency) continue;
        const config::producer row =
            City().GetOreTmpl(building.tmplId()).Sub(City().GetBuildingLevel(building.id()));
        sum += ProducedAmount(seconds, row.buildAmt(), static_cast<double>(row.buildTime()));
    }
    return sum;
}

double FieldProduction(int currency, double seconds) {
    double sum = 0;
    for (const auto& record : AllRecords<record::respoint>()) {
        const int64_t id = record->buildId();
        if (!Buildings().IsBuildingOccupied(id)) continue;
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        const config::field point = building ? ResPoints().GetResPointTmpl(building.param()) : nullptr;
        if (point && point.yieldType() == currency)
            sum += ProducedAmount(seconds, point.yield(), point.yieldPeriod());
    }
    return sum;
}

}  // namespace

Production ProductionDuring(int currency, double seconds) {
    Production made{CityProduction(currency, seconds), FieldProduction(currency, seconds), 0};
    for (const auto& lent : AllRecords<record::playerborrow>())
        if (lent->borrowType() == currency)
            made.city += ProducedAmount(seconds, lent->buildAmt(), lent->buildTime());
    const auto country = OneRecord<record::warincome>();
    if (const char* name = CURRENCY_NAME(currency); country && name)
        made.country =
            ProducedAmount(seconds, country->Number(name), LogicGlobalDef.Number("War_IncomeTime"));
    return made;
}

double GatheringYield(int currency) {
    return WithCityBonus(
        currency, ProductionDuring(currency, LogicGlobalDef.Number("BuildingCurrencyGatherTime")).Total());
}

double WithCityBonus(int currency, double amount) {
    return amount + std::floor(amount * City().GetCurrencyIncrease(currency) / 1000);
}

int64_t PriceToEndRest(int64_t seconds) {
    constexpr int64_t minute = 60;
    return (std::max<int64_t>(0, seconds) + minute - 1) / minute;
}
