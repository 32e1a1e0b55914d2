// Frequently used records of the war, in addition to those of CampaignMapMgr.
#pragma once
#include "record/names/army.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/logicglobaldef.h"

inline PtrTo<record::wararmy> WarArmyOf(const Record& team) {
    return OneRecord<record::wararmy>({.teamId = team.dataId(), .armyPlayerId = PlayerId()});
}
inline bool IsDeadInWar(const RecordPtr& team) {  // true until the team is revived
    const auto army = WarArmyOf(*team);
    return army && IsInFuture(army->deadTime());
}
namespace CityStage {  // values of a city's `status`
enum : int64_t { Peace, AtGate, Inside };
}
// True while a country or monsters attack the city. Monsters don't set `attackCountry`.
inline bool IsUnderAttack(const record::warcity& city) {
    return city.attackCountry() != 0 || city.status() > 0;
}
// The castellan of a city; null after the end of their term.
inline PtrTo<record::warcastellan> CastellanSeatOf(int64_t city) {
    const auto seat = LatestRecord<record::warcastellan>({.cityId = city});
    return seat && IsInFuture(seat->endTime() + 1) ? seat : nullptr;
}
// Until then, nobody can challenge the new castellan.
inline int64_t SeatProtectedUntil(const record::warcastellan& seat) {
    return seat.endTime() - LogicGlobalDef.Int("War_CastellanTime") +
           LogicGlobalDef.Int("War_CastellanProtectTime");
}
// While lords fight for a seat, there is a record with the negative city id.
inline bool IsSeatContested(int64_t city) {
    return FindRecordWhere<record::warcastellan>({.cityId = -city}, [](const record::warcastellan& fight) {
               return fight.endTime() == 0 || IsInFuture(fight.endTime());
           }) != nullptr;
}
// The city's record if its blessing is still active. Without a city, any record with an active blessing.
inline PtrTo<record::holycity> HolyCity(int64_t city = 0) {
    record::holycity::Fields which;
    if (city) which.cityId = city;
    return FindRecordWhere<record::holycity>(which, [](const record::holycity& event) {
        return event.endTime() == 0 || IsInFuture(event.endTime());
    });
}
inline bool HasFief(int64_t city) { return OneRecord<record::warplyPowerCity>({.cityId = city}) != nullptr; }
// Values of a season's `warStatus`. Countries can be destroyed in the second stage.
namespace SeasonStage {
enum : int64_t { First = 1, Second };
}
inline int64_t WarStage() {  // the stage of the player's last season
    auto player = OneRecord<record::player>();
    return player ? player->warstatus() : SeasonStage::First;
}
