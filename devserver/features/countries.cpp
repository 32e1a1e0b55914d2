#include "devserver/features/countries.h"

#include "config/season.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "devserver/features/mail.h"
#include "devserver/features/marches.h"
#include "devserver/features/seasonend.h"
#include "devserver/features/treasure.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

// ---- a country falls with its capital

void EliminateCountry(RealmView& season, int64_t country) {
    season.Add<record::warCountryDead>({.countryId = country, .deadTime = season.Now()});
    season.FindOrThrow<record::camCountryInfo>({.countryId = country}).Set({.isDead = 1});
    for (auto* city : season.All<record::warcity>({.countryId = country})) city->Set({.countryId = 0});
    for (Lord* lord : LordsOf(season, country)) {
        EndSeasonFor(*lord, SeasonResult::Fallen, 0);
        LeaveWar(*lord);
    }
}

// ---- the target city

void UpdateWarTarget(RealmView& season, const record::warcity& city) {
    auto& time = season.FindOrThrow<record::wartime>();
    const config::seasontarget target = War().GetWarStatusConfig();
    const int64_t held = time.warTargetEndTime();
    if (city.cityId() != target.middleCityId() || (held && held <= season.Now())) return;
    time.Set({.warTargetEndTime = city.countryId() ? season.Now() + target.occupyTime() : 0});
}

// Rewards the country that has held the target city long enough, once per season. Afterwards capitals can
// fall, unless the campaign excludes it.
const RowTimer targetWon{&record::wartime::warTargetEndTime, [](RealmView& season, record::wartime& time) {
    const config::seasontarget target = War().GetWarStatusConfig();
    const int64_t holder = season.FindOrThrow<record::warcity>({.cityId = target.middleCityId()}).countryId();
    for (Lord* lord : LordsOf(season, holder))
        Send(*lord, {.name = "守住目标城市",
                     .text = "您的国家守住了目标城市，这是您的奖励。",
                     .gifts = ReadDrops(target.secdropList())});
    if (Campaign(season).noCountryDead() > 0) return;
    time.Set({.warStatus = SeasonStage::Second});
    for (Lord* lord : LordsOf(season))
        lord->FindOrThrow<record::player>().Set({.warstatus = SeasonStage::Second});
}};
const OnJoinWar stage{[](Lord& lord) {
    lord.FindOrThrow<record::player>().Set({.warstatus = lord.FindOrThrow<record::wartime>().warStatus()});
}};

}  // namespace

RealmView ViewOfCountry(RealmView& season, int64_t country) {
    const int64_t id = *season.RoomOf(Room::Season);
    return RealmView(season.realm(), {{Room::All, 0}, {Room::Season, id}, Room::OfCountry(id, country)});
}

std::vector<Lord*> LordsOf(RealmView& season, int64_t country) {
    std::vector<Lord*> lords = LordsOf(season);
    const Room room = Room::OfCountry(*season.RoomOf(Room::Season), country);
    std::erase_if(lords, [room](const Lord* lord) { return !lord->IsIn(room); });
    return lords;
}

void AbandonCity(RealmView& season, record::warcity& city) {
    CancelBattle(season, city);
    for (auto* army : season.All<record::wararmy>({.cityId = city.cityId(), .pathKey = 0})) {
        Lord& lord = season.realm().FindOrThrow(army->armyPlayerId());
        ScopedRecordSource scope(lord);
        MarchHome(lord, *army);
    }
    city.Set({.countryId = 0});
    HandleOwnerChange(season, 0, city.cityId());
}

int64_t Devotion(const record::warjoiner& joiner) { return joiner.devote() + joiner.totalDevote(); }

void HandleOwnerChange(RealmView& season, int64_t country, int64_t id) {
    // The yield begins again.
    if (auto* yield = season.FindOne<record::resourcecity>({.cityId = id}))
        yield->Set({.startTime = season.Now()});
    for (auto* marks : season.All<record::warcountry>({.signCityId = id}))
        marks->Set({.signCityCountryId = country});
    LoseTreasures(season, id, country);
    UpdateWarTarget(season, season.FindOrThrow<record::warcity>({.cityId = id}));
    for (const auto* former : season.All<record::warcountry>({.homeCity = id}))
        if (former->countryId() != country) EliminateCountry(season, former->countryId());
    UpdateForces(season);
    if (country) CountCityTask(season, country);
}

}  // namespace dev
