#include "rules/army/tiredness.h"

#include <algorithm>

#include "config/equipment.h"
#include "config/warmap.h"
#include "record/army.h"
#include "rules/clock/servertime.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

int64_t TiredPoints(int64_t tiredTime) {
    int64_t each = std::max<int64_t>(1, LogicGlobalDef.Int("War_TiredReduceTime"));
    return PeriodsUntil(tiredTime, each);
}

bool IsTooTired(const record::team& team) {
    return TiredPoints(team.tiredTime()) >= War().GetWarCityCofig().tired();
}

int TiredLevel(double points) {
    int level = 0;
    for (double above : {40., 60., 70., 80., 90., 99.999999}) level += points > above;
    return level;
}

int64_t PointsPerRestItem() {
    return std::max<int64_t>(1, Items().GetItemTemplate(LogicGlobalDef.Int("War_TiredReduceItem")).param());
}

int64_t RestItemsFor(const record::team& team) {
    const int64_t each = PointsPerRestItem();
    return (TiredPoints(team.tiredTime()) + each - 1) / each;
}
