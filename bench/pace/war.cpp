// The simulated player's raids on castles, and the war.
#include <cmath>

#include "base/format.h"
#include "bench/pace/finds.h"
#include "bench/pace/life.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/raids.h"
#include "devserver/features/warseason.h"
#include "devserver/features/wartutorial.h"
#include "message/raids.h"
#include "message/season.h"
#include "message/warmap.h"
#include "native/tags/lands.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "row/player.h"
#include "row/season.h"
#include "row/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/wartreasure.h"
#include "rules/world/raidreport.h"

namespace pace {

using namespace dev;

void SimulatedPlayer::CountBeatableCastles() {
    const auto teams = StrongestTeams(Teams().GetAllTeams(), raiders);
    for (const auto* castle : lord_.All<record::raidtarget>()) {
        ++today_.castles;
        today_.beatable += !teams.empty() && WouldWinRaid(lord_, *castle, teams);
    }
}

bool SimulatedPlayer::IsFilled(const record::raidtarget& castle) {
    Lord& host = lord_.realm().FindOrThrow(castle.targetPlayerId());
    ScopedRecordSource scope(host);
    return 24 * SpyReportOnPlayer().loot.front().value >= static_cast<double>(best_[CURRENCY_TYPE::Coin]);
}

// Sends the player's three best teams to the castle where a spy has found the weakest guard.
void SimulatedPlayer::Plunder() {
    if (today_.filled == 0)
        for (const auto* castle : lord_.All<record::raidtarget>()) today_.filled += IsFilled(*castle);
    std::vector<int64_t> teams = StrongestTeams(Teams().GetIdleTeams(), raiders);
    double own = 0, least = 0;
    for (int64_t team : teams) own += Power(team);
    int64_t weakest = 0;
    for (int64_t id : Ids("raidtarget")) {
        Request(5, request::Raid_Investigate{.playerId = lord_.playerId(), .targetId = id});
        const double guards =
            TurretPower(lord_.FindOrThrow<record::raidtarget>({.dataId = id}).invTurretLv());
        if (!weakest || guards < least) weakest = id, least = guards;
    }
    teams.resize(raiders);
    if (weakest && own > least)
        Request(10, request::Raid_Dispatch{.playerId = lord_.playerId(),
                                           .targetId = weakest,
                                           .team1 = teams[0],
                                           .team2 = teams[1],
                                           .team3 = teams[2]});
}

void SimulatedPlayer::CountRaids() {
    for (auto* castle : lord_.All<record::raidtarget>()) {
        today_.raids += static_cast<int>(castle->targetPlayerRaidTimes());
        today_.plundered += static_cast<int>(castle->targetPlayerWinTimes());
        for (const char* times : {"targetPlayerRaidTimes", "targetPlayerWinTimes"}) castle->Set(times, 0);
    }
}

void SimulatedPlayer::GoToWar() {
    if (!lord_.FindOne<record::warjoiner>()) return;
    if (!IsTutorialOver(lord_)) return MarchInTutorial();
    CompareGarrisons();
    for (int i = 0; i < 12; ++i) ServeCountry(lord_);
    SpendTime(30);
    CollectTreasure();
    for (const auto* opened : lord_.All<row::warpathbreak>({.newOpen = 1}))
        SendRequest(lord_, request::War_PathBreakOpenAnima{.warpathbreakId = opened->id()});
    for (const auto* army : IdleArmies())
        if (const auto* team = lord_.Find<record::team>(army->teamId()); team && team->pos() > 1)
            March(*army);  // one team stays at home
}

// Compares the player's rested teams with the garrisons that they can meet today.
void SimulatedPlayer::CompareGarrisons() {
    if (!today_.war.empty()) return;
    std::vector<double> odds;
    double own = 0;
    for (int64_t team : Ids("team")) own = std::hypot(own, Power(team));
    for (const auto* city : CitiesToAttack(lord_))
        if (const double guards = PowerOfSide(lord_, *city, true))
            odds.push_back(own / guards);  // 0 if the city has just fallen
    if (odds.empty()) return;
    std::ranges::sort(odds, std::greater());
    today_.war = base::Format("%d at %d: %.1f to %.1f", static_cast<int>(odds.size()),
                              lord_.FindOrThrow<record::wartime>().oreLevel(), odds.front(), odds.back());
}

void SimulatedPlayer::MarchInTutorial() {
    for (const auto* city : CitiesToAttack(lord_))
        for (const auto* army : lord_.All<record::warguidearmy>())
            SendRequest(lord_, request::War_Guide_MoveArmy{
                                   .playerId = lord_.playerId(),
                                   .countryId = CountryOf(lord_),
                                   .orders = {{.teamId = army->teamId(), .cityId = city->cityId()}}});
}

std::vector<record::wararmy*> SimulatedPlayer::IdleArmies() {
    return lord_.All<record::wararmy>(
        {.armyPlayerId = lord_.playerId(), .pathKey = 0, .status = 0, .deadTime = 0});
}

void SimulatedPlayer::March(const record::wararmy& army) {
    const int64_t country = Profile(lord_).countryId(), team = army.teamId(), place = army.cityId();
    const auto way = War().GetCheckPath(place, country, [&](int64_t id) {
        const auto city = War().City(id);
        return city && !War().IsLostCity(id) && city->countryId() != country &&
               WhyNotAttack(*city, country).empty();
    });
    if (way && Request(8, request::War_MoveArmy{.playerId = lord_.playerId(),
                                                .countryId = country,
                                                .orders = {{.teamId = team, .cityId = way->back()}}}))
        return;
    if (const int64_t barrier = War().GetBarrierNear(place))
        Request(
            8, request::War_PathBreakClear{.playerId = lord_.playerId(), .teamId = team, .pathKey = barrier});
}

void SimulatedPlayer::CollectTreasure() {
    Request(5, request::War_WarTreasure_GetTreasure{.isLarge = true});
    const auto* treasure = lord_.FindOne<row::wartreasure>({.warPlayerId = lord_.playerId()});
    if (!treasure) return;
    if (treasure->clientRefresh())
        Request(3, request::War_WarTreasure_ConfirmRefreshTreasure{.stays = false});
    while (Request(5, request::War_WarTreasure_GetTreasure{.isLarge = false})) NoteNews("treasure box");
    const int64_t city = WarTreasure::Of().city, country = Profile(lord_).countryId();
    // The army arrives before the player's next visit.
    if (const auto armies = IdleArmies(); city && !armies.empty())
        Request(8, request::War_MoveArmy{.playerId = lord_.playerId(),
                                         .countryId = country,
                                         .orders = {{.teamId = armies.back()->teamId(), .cityId = city}}});
}
}  // namespace pace
