#include "rules/war/warpause.h"

#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/perplayer.h"
#include "rules/war/campaignmapmgr.h"

static const PerPlayer<int64_t> resumeTime;

int64_t WarResumeTime() { return IsInFuture(*resumeTime) ? *resumeTime : 0; }
void SetWarResumeTime(int64_t time) { *resumeTime = time; }

WarState CurrentWarState() {
    const auto info = War().Profile();
    if (info && info->countryId() > 0) return WarState::Runs;
    return info && info->warCount() > 0 ? WarState::Paused : WarState::Ahead;
}
