#include "rules/war/warrecords.h"

#include "record/army.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/logicglobaldef.h"

PtrTo<record::wararmy> WarArmyOf(const record::team& team) {
    return OneRecord<record::wararmy>({.teamId = team.dataId(), .armyPlayerId = PlayerId()});
}

bool IsDeadInWar(const record::team& team) {
    const auto army = WarArmyOf(team);
    return army && IsInFuture(army->deadTime());
}

bool IsUnderAttack(const record::warcity& city) { return city.attackCountry() != 0 || city.status() > 0; }

PtrTo<record::warcastellan> CastellanSeatOf(int64_t city) {
    const auto seat = LatestRecord<record::warcastellan>({.cityId = city});
    return seat && IsInFuture(seat->endTime() + 1) ? seat : nullptr;
}

int64_t SeatProtectedUntil(const record::warcastellan& seat) {
    return seat.endTime() - LogicGlobalDef.Int("War_CastellanTime") +
           LogicGlobalDef.Int("War_CastellanProtectTime");
}

namespace {
bool IsRunning(int64_t end) { return end == 0 || IsInFuture(end); }
}  // namespace

bool IsSeatContested(int64_t city) {
    return FindRecordWhere<record::warcastellan>(
               {.cityId = -city}, [](const auto& fight) { return IsRunning(fight.endTime()); }) != nullptr;
}

PtrTo<record::holycity> HolyCity(int64_t city) {
    record::holycity::Fields which;
    if (city) which.cityId = city;
    return FindRecordWhere<record::holycity>(which,
                                             [](const auto& event) { return IsRunning(event.endTime()); });
}

bool HasFief(int64_t city) { return OneRecord<record::warplyPowerCity>({.cityId = city}) != nullptr; }

int64_t WarStage() {
    const auto player = OneRecord<record::player>();
    return player ? player->warstatus() : SeasonStage::First;
}
