#include "rules/war/warpause.h"

#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

static int64_t goesOnAt = 0;

int64_t WarResumeTime() { return goesOnAt > ServerTime() ? goesOnAt : 0; }
void SetWarResumeTime(int64_t time) { goesOnAt = time; }

WarState WarNow() {
    const RecordPtr info = War().Info();
    if (info && info->Int("countryId") > 0) return WarState::Runs;
    return info && info->Int("warCount") > 0 ? WarState::Paused : WarState::Ahead;
}
