// The war's records that its screens ask for most, besides those of CampaignMapMgr.
#pragma once
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"

inline RecordPtr WarArmyOf(const Record& team) {
    return OneRecord("wararmy", {{"armyPlayerId", PlayerId()}, {"teamId", team.dataId()}});
}
inline bool HasFallen(const RecordPtr& team) {  // until it lives again
    const RecordPtr army = WarArmyOf(*team);
    return army && army->Int("deadTime") > ServerTime();
}
namespace CityStage {  // a city's `status`
enum : int64_t { Peace, AtGate, Inside };
}
// Monsters have no country in `attackCountry`.
inline bool IsFoughtFor(const Record& city) {
    return city.Int("attackCountry") != 0 || city.Int("status") > 0;
}
// Who holds the city's seat. Null once his time is over.
inline RecordPtr SeatOf(int64_t city) {
    const RecordPtr seat = LastRecord("warcastellan", {{"cityId", city}});
    return seat && seat->Int("endTime") >= ServerTime() ? seat : nullptr;
}
// Whoever fights for a seat right now has a record under the negative id.
inline bool IsSeatFoughtFor(int64_t city) {
    return RecordThat("warcastellan", {{"cityId", -city}}, [](const Record& fight) {
               return fight.Int("endTime") == 0 || fight.Int("endTime") > ServerTime();
           }) != nullptr;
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
