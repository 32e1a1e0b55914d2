#include "config/warmap.h"
#include "devserver/played.h"
#include "message/battles.h"
#include "message/country.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/markedcity.h"
#include "rules/war/officemgr.h"

namespace dev {
namespace {

// Fights for the throne with all of the lord's teams.
void ClaimThrone(Lord& lord) {
    request::War_ServantFight claim{.teamIds = {}};
    for (const auto* team : lord.All<record::team>()) claim.teamIds.push_back(team->id());
    SendRequest(lord, claim);
}

// What a king does: writes the country's announcement, calls to a siege and fills posts. Players get posts
// before lords that the server plays.
void Reign(Lord& lord) {
    const auto& country = lord.FindOrThrow<record::warcountry>(
        {.countryId = lord.FindOrThrow<record::warjoiner>().countryId()});
    if (country.desc().empty())
        SendRequest(lord, request::Country_ChangeDesc{.text = RandomLine(lord, "reign")});
    // In one of this many turns, the king calls to a city that the country is already attacking.
    constexpr int64_t calls = 10;
    const auto* siege = !MarkedCity(country).IsStillMarked() && lord.realm().RandomBelow(calls) == 0
                            ? lord.FindOne<record::warcity>({.attackCountry = country.countryId()})
                            : nullptr;
    if (siege)
        SendRequest(lord, request::War_ServantSignCity{.markedCityId = country.signCityId(),
                                                       .cityId = siege->cityId()});
    const auto isPlayed = [&](int64_t player) {
        return lord.realm().FindOrThrow(player).FindOne<row::played>() != nullptr;
    };
    auto applicants = lord.All<record::warCountryServantApply>();
    std::ranges::stable_sort(applicants, {}, [&](const record::warCountryServantApply* asked) {
        return isPlayed(asked->warPlayerId());
    });
    for (const auto* asked : applicants) {
        if (lord.FindOne<record::warCountryServant>({.warPlayerId = asked->warPlayerId()})) continue;
        for (const bool isVacant : {true, false})
            for (int64_t post = OfficeMgr::King + 1; Offices().getOfficeTmpl(post); ++post) {
                const auto* holder = lord.FindOne<record::warCountryServant>({.tmplId = post});
                if (isVacant ? !holder
                             : holder && isPlayed(holder->warPlayerId()) && !isPlayed(asked->warPlayerId()))
                    return void(SendRequest(
                        lord, request::War_ServantAppoint{.playerId = asked->warPlayerId(), .postId = post}));
            }
    }
}

// Acts in a random large city of the lord's country: takes a fief, collects the reward, donates to a building
// and fights for the castellan's seat.
void ServeCity(Lord& lord) {
    auto cities = lord.All<record::warcity>({.countryId = lord.FindOrThrow<row::dsplayerinfo>().countryId()});
    std::erase_if(cities, [](const record::warcity* city) { return !War().IsWarBigCity(city->cityId()); });
    if (cities.empty()) return;
    const int64_t city = lord.realm().RandomOf(cities)->cityId();
    if (!lord.FindOne<record::warplyPowerCity>({.cityId = city}))
        return void(SendRequest(lord, request::War_BeCityPower{.playerId = lord.playerId(), .cityId = city}));
    const auto buildings = War().GetWarCityBuildingTmpls(city, WarTables::Buildings::Public);
    SendRequest(lord, request::War_TakeCityReward{.playerId = lord.playerId()});
    if (!buildings.empty())
        SendRequest(lord,
                    request::War_UpgradeCityBuilding{.playerId = lord.playerId(),
                                                     .cityId = city,
                                                     .tmplId = lord.realm().RandomOf(buildings).tmplid()});
    if (lord.FindOrThrow<record::warjoiner>().castellanCityId() == 0)
        SendRequest(lord, request::War_CastellanFight{.playerId = lord.playerId(), .cityId = city});
}

void TakeJewels(Lord& lord) {
    for (const auto* jewel : lord.All<record::cityjewel>())
        if (lord.FindOne<record::wararmy>(
                {.armyPlayerId = lord.playerId(), .cityId = jewel->cityId(), .pathKey = 0}))
            SendRequest(lord, request::War_CityJewelTaken{.cityjewelId = jewel->id()});
}

}  // namespace

void ServeCountry(Lord& lord) {
    constexpr int64_t claims = 20, contests = 600, services = 6;  // each happens in one of this many turns
    if (!lord.FindOne<record::warjoiner>()) return;
    const auto* king = lord.FindOne<record::warCountryServant>({.tmplId = OfficeMgr::King});
    if (lord.realm().RandomBelow(services) == 0) ServeCity(lord);
    constexpr size_t posts = 3;  // at most this many lords apply while a player is king
    const bool isAwaited = king && lord.realm().FindOrThrow(king->warPlayerId()).listener &&
                           lord.All<record::warCountryServantApply>().size() < posts;
    if (isAwaited && lord.realm().RandomBelow(2)) SendRequest(lord, request::War_ServantApply());
    SendRequest(lord, request::War_UpgradeWarTitle());
    TakeJewels(lord);
    if (king && king->warPlayerId() == lord.playerId()) return Reign(lord);
    if (lord.realm().RandomBelow(king ? contests : claims) == 0) ClaimThrone(lord);
}

}  // namespace dev
