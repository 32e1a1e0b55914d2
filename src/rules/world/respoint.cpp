#include "rules/world/respoint.h"

#include "base/log.h"
#include "config/lands.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/economy/hourlyyields.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/buildingmanager.h"

namespace {
const ManagerClass<ResPoint> resPointManager{"worldmap.respoint"};
}

int64_t ResPoint::GetGatherRemainTime(const RecordFilter& filter) {
    const auto record = AsPtr<record::respoint>(OneRecord(record::respoint::recordTag, filter));
    if (!record || record->teamId() == 0) return 0;
    const config::landplace building = Buildings().GetBuildingTmpl(record->buildId());
    const config::field point = building ? GetResPointTmpl(building.param()) : nullptr;
    return point ? record->startTime() + point.gatherTime() - ServerTime() : 0;
}

int64_t ResPoint::GetResPointCdTime(const record::respoint& respoint) {
    int64_t rest = 0;
    // Sorted by number of gatherings.
    for (const script::Entry& entry : Config<config::fieldpause>().Entries()) {
        if (entry.key.Int() > respoint.gatherTimes()) break;
        rest = config::fieldpause(entry.value.AsTable()).cdtime();
    }
    return rest;
}

int64_t ResPoint::GivenUpToday() {
    const auto times = OneRecord<record::unoccupytimes>();
    const int64_t last = times ? times->refreshTime() : 0;
    return times && (last == 0 || IsToday(last)) ? times->amount() : 0;
}

// The daily count starts at 1, not at 0.
bool ResPoint::MayGiveUp() {
    return std::max<int64_t>(1, GivenUpToday()) < LogicGlobalDef.Int("Resource_Get_Times");
}

double HourlyYield(const config::landplace& building) {
    const config::field point = ResPoints().GetResPointTmpl(building.param());
    if (!point) return printMismatch("can't find respoint template %d", building.param()), 0;
    return PerHour(point.yield(), point.yieldPeriod());
}
