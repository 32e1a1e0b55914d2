#include "config/lands.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/fights.h"
#include "devserver/features/warseason.h"
#include "devserver/played.h"
#include "message/city.h"
#include "message/fights.h"
#include "message/lands.h"
#include "message/raids.h"
#include "message/soldiers.h"
#include "message/teaminfo.h"
#include "message/teams.h"
#include "message/warmap.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/city.h"
#include "record/country.h"
#include "record/guide.h"
#include "record/world.h"
#include "row/own.h"
#include "row/player.h"
#include "row/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamstate.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/markedcity.h"
#include "rules/world/buildingmanager.h"

namespace dev {
namespace {

// Collects the city's yield only every few hours, so that what a spy has seen is still there
// when the raiders arrive.
void CollectYield(Lord& lord) {
    constexpr int64_t least = 2 * 3600, more = 4 * 3600;
    auto* self = lord.FindOne<row::played>();
    if (self && self->collects() > lord.Now()) return;
    SendRequest(lord, request::Home_CollectAll{});
    if (self) self->Set({.collects = lord.Now() + least + lord.realm().RandomBelow(more)});
}

// Trains soldiers to replace losses and adds them to the teams. Crystal above a limit disappears, as if it
// had been spent in the tavern on heroes that never fight.
void ReplaceLosses(Lord& lord) {
    constexpr int64_t crystalLeft = 1500;
    CollectYield(lord);
    auto& purse = lord.FindOrThrow<record::player>();
    purse.Set({.crystal = std::min(purse.crystal(), crystalLeft)});
    const int64_t wanted = SoldiersPerStack(lord.FindOrThrow<record::player>().level());
    for (const auto* stack : lord.All<record::teamsoldier>()) {
        const int64_t missing = wanted - stack->amount(), type = stack->tmplId(), level = stack->level();
        if (missing <= wanted / 10) continue;
        if (lord.FindOne<record::homesoldier>({.tmplId = type, .level = level}))
            SendRequest(lord,
                        request::Team_AddSoldier{
                            .teamId = stack->teamId(), .tmplId = type, .level = level, .pos = stack->pos()});
        else if (!lord.FindOne<record::trainsoldier>({.tmplId = type}))
            SendRequest(lord,
                        request::Soldier_Build{.tmplId = type, .amount = std::min<int64_t>(missing, 50)});
    }
}

// True if the army still has at least half of its soldiers.
bool HasEnoughSoldiers(Lord& lord, const record::wararmy& army) {
    int64_t soldiers = 0;
    for (const auto* stack : lord.All<record::teamsoldier>({.teamId = army.teamId()}))
        soldiers += stack->amount();
    return 2 * soldiers >= 3 * SoldiersPerStack(lord.FindOrThrow<record::player>().level());
}

// Returns the countries of players who still follow the king's first tasks, which lead them to their
// country's cities. Contains 0, for unowned cities, while a player who is online has yet to choose a country.
std::set<int64_t> BeginnersCountries(Lord& lord) {
    constexpr int64_t learned = 7;  // players are beginners until they reach this chapter of tasks
    std::set<int64_t> countries;
    for (Lord* other : LordsOf(lord)) {
        const auto* chapter = other->FindOne<record::chapter>();
        if (!other->FindOne<row::played>() && (!chapter || chapter->tmplId() < learned))
            countries.insert(Profile(*other).countryId());
    }
    const auto chooses = [](Lord* other) { return other->IsOnline() && IsNewToWar(*other); };
    if (std::ranges::any_of(lord.realm().Lords(), chooses)) countries.insert(0);
    return countries;
}

// True for an unowned city next to a beginners' country. The first enemies that a beginner meets are there,
// and an army of another country would defeat the beginner.
bool IsLeftToBeginners(const std::set<int64_t>& beginners, const record::warcity& city, int64_t country) {
    const WarMapConfig::City* place = War().GetCityConfig(city.cityId());
    return city.countryId() == 0 && place && std::ranges::any_of(place->neibour, [&](int64_t next) {
        const auto beside = War().City(next);
        return beside && beside->countryId() != country && beginners.contains(beside->countryId());
    });
}

// Returns the countries with less than half as many cities as `country`. They aren't attacked, so that no war
// is decided on its second day.
std::set<int64_t> SparedCountries(Lord& lord, int64_t country) {
    std::map<int64_t, int> cities;
    for (const auto* city : lord.All<record::warcity>())
        if (RoomOf(*city).kind != Room::Lord) ++cities[city->countryId()];
    std::set<int64_t> beaten;
    for (auto [other, held] : cities)
        if (2 * held < cities[country]) beaten.insert(other);
    beaten.erase(0);
    return beaten;
}

// Returns the barrier near the city if a team of that power can break it, or 0. The barrier near the capital
// is left to beginners, since there is a way around it.
int64_t BarrierToBreak(int64_t city, double power) {
    const int64_t road = War().GetBarrierNear(city);
    if (!road || road == War().GetBarrierNear(War().GetPlayerHomeCityIdNew())) return 0;
    double guards = 0;
    for (const script::Table& team :
         CombatTeams().GetTeamInfoListByMonster(War().GetWarPathBreakTmpl(road)->row.Int("monsterId")))
        guards += team.Number("fightPower");
    return power >= guards ? road : 0;
}

// Returns the city to which a player has called the country as its king or official, or 0 if there is none.
// Calls by lords that the server plays are ignored.
int64_t CityMarkedByPlayer(Lord& lord, int64_t country) {
    const auto* own = lord.FindOne<record::warcountry>({.countryId = country});
    if (!own || !MarkedCity(*own).IsStillMarked()) return 0;
    const auto* caller = lord.FindOne<record::warCountryServant>({.tmplId = own->signPlayerServantTmplId()});
    return caller && !lord.realm().FindOrThrow(caller->warPlayerId()).FindOne<row::played>()
               ? own->signCityId()
               : 0;
}

// Marches to the city to which a player has called. Otherwise marches to the nearest city that can be
// taken together with the armies that already besiege it. If barriers block all ways to such a city,
// breaks the nearest barrier.
bool March(Lord& lord) {
    for (const auto* opened : lord.All<row::warpathbreak>({.newOpen = 1}))  // after this, armies may pass
        SendRequest(lord, request::War_PathBreakOpenAnima{.warpathbreakId = opened->id()});
    const int64_t country = lord.FindOrThrow<row::dsplayerinfo>().countryId();
    auto armies = lord.All<record::wararmy>(
        {.armyPlayerId = lord.playerId(), .pathKey = 0, .status = 0, .deadTime = 0});
    std::erase_if(armies, [&](const record::wararmy* army) { return !HasEnoughSoldiers(lord, *army); });
    if (armies.empty()) return false;
    const auto& army = *lord.realm().RandomOf(armies);
    const int64_t team = army.teamId(), place = army.cityId();
    const auto marchTo = [&](const std::function<bool(const record::warcity& city)>& test) {
        const auto way = War().GetCheckPath(place, country, [&](int64_t id) {
            const auto city = War().City(id);
            return city && !War().IsLostCity(id) && test(*city);
        });
        return way &&
               SendRequest(lord, request::War_MoveArmy{.playerId = lord.playerId(),
                                                       .countryId = country,
                                                       .orders = {{.teamId = team, .cityId = way->back()}}});
    };
    const std::set<int64_t> beginners = BeginnersCountries(lord);
    std::set<int64_t> spared = beginners;
    spared.merge(SparedCountries(lord, country));
    const double power = Soldiers().GetTeamFightPower(team);
    const auto isTarget = [&](const record::warcity& city) {
        const int64_t holder = city.countryId();
        if (holder == country || spared.contains(holder) || IsLeftToBeginners(beginners, city, country) ||
            !WhyNotAttack(city, country).empty())
            return false;
        const auto& there = lord.FindOrThrow<record::warcity>({.cityId = city.cityId()});
        return std::hypot(power, PowerOfSide(lord, there, false)) >= PowerOfSide(lord, there, true);
    };
    const auto isCalled = [&, called = CityMarkedByPlayer(lord, country)](const record::warcity& city) {
        return city.cityId() == called &&
               (city.countryId() == country ? city.attackCountry() != 0 : isTarget(city));
    };
    if (marchTo(isCalled) || marchTo(isTarget)) return true;
    if (const int64_t barrier = BarrierToBreak(place, power))
        return SendRequest(lord, request::War_PathBreakClear{
                                     .playerId = lord.playerId(), .teamId = team, .pathKey = barrier});
    return marchTo([&](const record::warcity& city) {
        return city.countryId() == country && BarrierToBreak(city.cityId(), power);
    });
}

// Sends the first team against one of the castles that the lord has found.
bool Raid(Lord& lord) {
    const auto castles = lord.All<record::raidtarget>();
    const auto* team = lord.FindOne<record::team>({.pos = 1});
    if (castles.empty() || !team || lord.FindOne<record::raidarmy>()) return false;
    return SendRequest(lord, request::Raid_Dispatch{.playerId = lord.playerId(),
                                                    .targetId = lord.realm().RandomOf(castles)->id(),
                                                    .team1 = team->id(),
                                                    .team2 = 0,
                                                    .team3 = 0});
}

// Sends a team to help a player of the alliance who is being raided or raids. Lords that the server plays get
// no help, so that their castles stay as players' spies have seen them.
bool HelpAlly(Lord& lord) {
    auto idle = lord.All<record::team>();
    std::erase_if(idle, [](const record::team* team) { return !TeamState::Of(*team).IsFree(); });
    if (idle.size() < 2) return false;  // one team stays at home
    const auto isPlayer = [&](int64_t host) {
        return !lord.realm().FindOrThrow(host).FindOne<row::played>();
    };
    const int64_t self = lord.playerId(), team = idle.back()->id();
    for (const auto* call : lord.All<record::guildraiddefinvite>())
        if (isPlayer(call->defPlayerId()) &&
            SendRequest(lord, request::Raid_AssistDefend{
                                  .playerId = self, .teamId = team, .invitationId = call->id()}))
            return true;
    for (const auto* call : lord.All<record::guildraidinvite>())
        if (isPlayer(call->raidPlayerId()) &&
            SendRequest(lord, request::Raid_AssistDispatch{
                                  .playerId = self, .teamId = team, .invitationId = call->id()}))
            return true;
    return false;
}

// ---- the lord's own lands

// Attacks the last place that the lord has found and doesn't hold.
void Conquer(Lord& lord) {
    const auto* team = lord.FindOne<record::team>({.pos = 1});
    auto places = lord.All<record::building>();
    if (!team || !TeamState::Of(*team).IsFree()) return;
    for (auto place = places.rbegin(); place != places.rend(); ++place) {
        const int64_t id = (*place)->tmplId();
        if ((*place)->status() & BUILDING_STATUS::OCCUPIED) continue;
        const bool isLair = Config<config::landplace>(id).buildingtype() == "monster";
        if (!(isLair ? SendRequest(lord, request::Map_Monster{.buildId = id})
                     : SendRequest(lord, request::Building_Occupy{.buildId = id})))
            continue;
        if (SendTeams(lord, {team->id()})) FightAllRounds(lord);
        return;
    }
    SendRequest(lord, request::Map_InCity{.inCity = false});  // leaves the city, to find more places
}

}  // namespace

bool SendTeams(Lord& lord, const std::vector<int64_t>& teams) {
    request::Combat_TeamInfo chosen{.teams = {}};
    ScopedRecordSource scope(lord);
    for (int64_t team : teams) {
        const script::Table info = CombatTeams().GetTeamInfoByData(team);
        if (!info) return false;
        chosen.teams.push_back(DescribeTeam(info));
    }
    return lord.fight && SendRequest(lord, chosen);
}

bool FightAllRounds(Lord& lord) {
    lord.realm().RunTransaction(lord, [&] {
        // Without start slots, each stack stands where its type usually does.
        while (lord.fight->CountFrontStacks()) lord.fight->FightRound({});
        lord.fight->SettleWithoutClient();
    });
    return lord.fight->HasWon();
}

void TrainAndMarch(Lord& lord) {
    constexpr int64_t marches = 4;  // marches in one of 4 turns: most is left to the players
    ReplaceLosses(lord);
    if (lord.realm().RandomBelow(marches) == 0) March(lord);
}

void WageWar(Lord& lord) {
    constexpr int64_t raids = 24, conquests = 6, marches = 3;  // each happens in one of this many turns
    ReplaceLosses(lord);
    if (HelpAlly(lord)) return;
    if (lord.realm().RandomBelow(raids) == 0 && Raid(lord)) return;
    if (lord.realm().RandomBelow(conquests) == 0) Conquer(lord);
    if (CityMarkedByPlayer(lord, Profile(lord).countryId()) || lord.realm().RandomBelow(marches) == 0)
        March(lord);
}

}  // namespace dev
