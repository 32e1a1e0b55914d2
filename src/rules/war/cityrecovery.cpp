#include "rules/war/cityrecovery.h"

#include <algorithm>
#include <cmath>

#include "config/warmap.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace {
constexpr double rounding = 1e-9;
}

int64_t FullGarrisonSize(int64_t city) {
    return War().GetCityNpcAmount(city) +
           static_cast<int64_t>(War().SumWarCityPublicBuild(city, CityBuilding::Defenders, "armyAmt"));
}

double Recovery::Now() const {
    const auto minutes = static_cast<double>(PeriodsSince(since, 60));
    return std::min(whole, std::floor(left + whole * share * minutes + rounding));
}

int64_t Recovery::EndTime() const {
    if (whole <= 0 || share <= 0) return since;
    return since + (static_cast<int64_t>((whole - left) / whole / share + rounding) + 1) * 60;
}

namespace {
// The share of the full strength that returns each minute. It is 0 for tutorial cities: these keep
// their damage until the player's next attempt.
double RecoveryShareOf(const record::warcity& city, const char* rule) {
    return War().IsTutorialCity(city.cityId()) ? 0 : LogicGlobalDef.Number(rule);
}
}  // namespace

Recovery WallRecovery(const record::warcity& city) {
    return {static_cast<double>(War().CityDefenceTmpl(city.cityId()).durable()),
            static_cast<double>(city.durable()), RecoveryShareOf(city, "RecoverMinDurable"),
            city.durRecoverTime()};
}

Recovery GarrisonRecovery(const record::warcity& city) {
    const int64_t id = city.cityId(), since = city.durRecoverTime(), whole = FullGarrisonSize(id);
    const bool isWhole =
        War().IsTutorialCity(id) ? since == 0 || city.countryId() > 0 : !War().IsWarBigCity(id);
    return {static_cast<double>(whole), isWhole ? static_cast<double>(whole) : city.isRecover(),
            RecoveryShareOf(city, "War_RecoverDefenceNpc"), since};
}
