// The war's records that its screens ask for most, besides those of CampaignMapMgr.
#pragma once
#include "rules/records/records.h"

inline RecordPtr WarArmyOf(const Record& team) {
    return OneRecord("wararmy", {{"armyPlayerId", PlayerId()}, {"teamId", team.dataId()}});
}
inline bool HasFief(int64_t city) { return OneRecord("warplyPowerCity", {{"cityId", city}}) != nullptr; }
// From the second stage on countries may be destroyed; before the war it counts as the first.
inline int64_t WarStage() {
    RecordPtr player = OneRecord("player");
    return player ? player->Int("warstatus") : 1;
}
