// The war's records that its screens ask for most, besides those of CampaignMapMgr.
#pragma once
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"

inline RecordPtr WarArmyOf(const Record& team) {
    return OneRecord("wararmy", {{"armyPlayerId", PlayerId()}, {"teamId", team.dataId()}});
}
// Who holds the city's seat. Null once his time is over.
inline RecordPtr SeatOf(int64_t city) {
    const RecordPtr seat = LastRecord("warcastellan", {{"cityId", city}});
    return seat && seat->Int("endTime") >= ServerTime() ? seat : nullptr;
}
// Whose blessing still lasts; any of them without a city.
inline RecordPtr HolyCity(int64_t city = 0) {
    return RecordThat("holycity", city ? RecordFilter{{"cityId", city}} : RecordFilter{},
                      [](const Record& event) {
                          const int64_t end = event.Int("endTime");
                          return end == 0 || end > ServerTime();
                      });
}
inline bool HasFief(int64_t city) { return OneRecord("warplyPowerCity", {{"cityId", city}}) != nullptr; }
// From the second stage on countries may be destroyed; before the war it counts as the first.
inline int64_t WarStage() {
    RecordPtr player = OneRecord("player");
    return player ? player->Int("warstatus") : 1;
}
