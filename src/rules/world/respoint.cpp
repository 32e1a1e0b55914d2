#include "rules/world/respoint.h"

#include "rules/clock/servertime.h"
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
