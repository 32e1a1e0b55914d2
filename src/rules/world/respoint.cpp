#include "rules/world/respoint.h"

#include "base/log.h"
#include "rules/clock/servertime.h"
#include "rules/economy/hourlyyields.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/buildingmanager.h"

namespace {
const ManagerClass<ResPoint> resPointManager{"worldmap.respoint"};
}

int64_t ResPoint::GetGatherRemainTime(const RecordFilter& filter) {
    const RecordPtr record = OneRecord("respoint", filter);
    if (!record || record->Int("teamId") == 0) return 0;
    const script::Table building = Buildings().GetBuildingTmpl(record->Int("buildId"));
    const script::Table point = building ? GetResPointTmpl(building.Int("param")) : script::Table();
    return point ? record->Int("startTime") + point.Int("gatherTime") - ServerTime() : 0;
}

int64_t ResPoint::GetResPointCdTime(const Record& respoint) {
    int64_t rest = 0;
    // Sorted by number of gatherings.
    for (const script::Entry& entry : Config("worldmap/respointcd").Entries()) {
        if (entry.key.Int() > respoint.Int("gatherTimes")) break;
        rest = entry.value.AsTable().Int("cdtime");
    }
    return rest;
}

int64_t ResPoint::GivenUpToday() {
    const RecordPtr times = OneRecord("unoccupytimes");
    const int64_t last = times ? times->Int("refreshTime") : 0;
    return times && (last == 0 || IsToday(last)) ? times->Int("amount") : 0;
}

// The daily count starts at 1, not at 0.
bool ResPoint::MayGiveUp() {
    return std::max<int64_t>(1, GivenUpToday()) < LogicGlobalDef.Int("Resource_Get_Times");
}

double HourlyYield(const script::Table& building) {
    const script::Table point = ResPoints().GetResPointTmpl(building.Int("param"));
    if (!point) return printMismatch("can't find respoint template %d", building.Int("param")), 0;
    return PerHour(point.Number("yield"), point.Number("yieldPeriod"));
}
