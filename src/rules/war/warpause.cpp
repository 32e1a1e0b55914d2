#include "rules/war/warpause.h"

#include "rules/clock/servertime.h"
#include "rules/records/perplayer.h"
#include "rules/war/campaignmapmgr.h"

static const PerPlayer<int64_t> resumeTime;

int64_t WarResumeTime() { return IsInFuture(*resumeTime) ? *resumeTime : 0; }
void SetWarResumeTime(int64_t time) { *resumeTime = time; }

WarState CurrentWarState() {
    const RecordPtr info = War().Profile();
    if (info && info->Int("countryId") > 0) return WarState::Runs;
    return info && info->Int("warCount") > 0 ? WarState::Paused : WarState::Ahead;
}
