#include "rules/army/tiredness.h"

#include <algorithm>

#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

int64_t TiredPoints(const Record& team) {
    int64_t each = std::max<int64_t>(1, LogicGlobalDef.Int("War_TiredReduceTime"));
    return PeriodsUntil(team.Int("tiredTime"), each);
}

bool IsTooTired(const Record& team) { return TiredPoints(team) >= War().GetWarCityCofig().Int("tired"); }

int TiredLevel(double points) {
    int level = 0;
    for (double above : {40., 60., 70., 80., 90., 99.999999}) level += points > above;
    return level;
}
