// Frequently used records of the war, in addition to those of CampaignMapMgr.
#pragma once
#include "record/names/army.h"
#include "record/names/season.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

PtrTo<record::wararmy> WarArmyOf(const record::team& team);
bool IsDeadInWar(const record::team& team);  // true until the team is revived
namespace CityStage {  // values of a city's `status`
enum : int64_t { Peace, AtGate, Inside };
}
// True while a country or monsters attack the city. Monsters don't set `attackCountry`.
bool IsUnderAttack(const record::warcity& city);
// The castellan of a city; null after the end of their term.
PtrTo<record::warcastellan> CastellanSeatOf(int64_t city);
// Until then, nobody can challenge the new castellan.
int64_t SeatProtectedUntil(const record::warcastellan& seat);
// While lords fight for a seat, there is a record with the negative city id.
bool IsSeatContested(int64_t city);
// The city's record if its blessing is still active. Without a city, any record with an active blessing.
PtrTo<record::holycity> HolyCity(int64_t city = 0);
bool HasFief(int64_t city);
// Values of a season's `warStatus`. Countries can be destroyed in the second stage.
namespace SeasonStage {
enum : int64_t { First = 1, Second };
}
int64_t WarStage();  // the stage of the player's last season
