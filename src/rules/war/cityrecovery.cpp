#include "rules/war/cityrecovery.h"

#include <algorithm>
#include <cmath>

#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace {
constexpr double rounding = 1e-9;
}

int64_t CityDefenders(int64_t city) {
    return War().GetCityNpcAmount(city) + static_cast<int64_t>(War().SumWarCityPublicBuild(city, PUBLIC_BUILD::Defenders, "armyAmt"));
}

double Recovering::Now() const {
    const auto minutes = static_cast<double>(std::max<int64_t>(0, ServerTime() - since) / 60);
    return std::min(whole, std::floor(left + whole * share * minutes + rounding));
}

int64_t Recovering::End() const {
    if (whole <= 0) return since;
    return since + (static_cast<int64_t>((whole - left) / whole / share + rounding) + 1) * 60;
}

Recovering RecoveringWall(const Record& city) {
    return {War().GetWarMapTmpl(city.Int("cityId")).Number("durable"), city.Number("durable"),
            LogicGlobalDef.Number("RecoverMinDurable"), city.Int("durRecoverTime")};
}

Recovering RecoveringGarrison(const Record& city, int64_t whole) {
    return {static_cast<double>(whole), city.Number("isRecover"),
            LogicGlobalDef.Number("War_RecoverDefenceNpc"), city.Int("durRecoverTime")};
}
