#include "rules/war/warpause.h"

#include "rules/war/campaignmapmgr.h"

WarState WarNow() {
    const RecordPtr info = War().Info();
    if (info && info->Int("countryId") > 0) return WarState::Runs;
    return info && info->Int("warCount") > 0 ? WarState::Rests : WarState::Ahead;
}
