#include "devserver/features/marches.h"

#include <deque>

#include "devserver/features/armylife.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/combat.h"
#include "devserver/features/warseason.h"
#include "devserver/features/wartutorial.h"
#include "devserver/server.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/marches.h"
#include "rules/war/marchplan.h"
#include "rules/war/officemgr.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

using Path = CampaignMapMgr::Path;

bool IsOfTutorial(const record::wararmy& army) { return army.tag() == tutorialArmy; }
record::warcity& City(RealmView& world, int64_t id) {
    return world.FindOrThrow<record::warcity>({.cityId = id});
}
int64_t CountryOf(Lord& lord) { return Joiner(lord).countryId(); }
int64_t SecondsPerRoad() { return LogicGlobalDef.Int("War_ArmyMoveTime"); }

int64_t Capital(Lord& lord, const char* tag) {
    return std::string_view(tag) == tutorialArmy ? LogicGlobalDef.List("War_Guide_city_list").Int(6)
                                                 : Country(lord).homeCity();
}

std::string JoinCityIds(const Path& cities) {
    std::string text;
    for (int64_t city : cities) text += (text.empty() ? "" : ",") + std::to_string(city);
    return text;
}

// Finds the way for an army of the tutorial. Its cities have no roads, so the army uses those of the real
// cities below them. Outside the tutorial, MarchPlan finds the way, as on the client.
Path FindTutorialWay(Lord& lord, int64_t from, int64_t to) {
    std::map<int64_t, int64_t> cameFrom{{from, 0}};
    for (std::deque<int64_t> next{from}; !next.empty() && !cameFrom.contains(to); next.pop_front()) {
        const WarMapConfig::City* city = War().Map()->Find(RealCity(lord, next.front()));
        if (!city) continue;
        for (int64_t real : city->neibour) {
            const int64_t neighbour = TutorialCityAt(lord, real);
            const auto* state = neighbour ? lord.FindOne<record::warcity>({.cityId = neighbour}) : nullptr;
            if (!state || (neighbour != to && state->countryId() != CountryOf(lord))) continue;
            if (cameFrom.emplace(neighbour, next.front()).second) next.push_back(neighbour);
        }
    }
    Require(cameFrom.contains(to) && from != to, "无法抵达该城");
    Path way;
    for (int64_t city = to; city != from; city = cameFrom[city]) way.insert(way.begin(), city);
    return way;
}

void StartMarch(Lord& lord, record::wararmy& army, int64_t road, int64_t end, const Path& further) {
    army.Set({.pathKey = road, .moveEndTime = end, .movePath = JoinCityIds(further)});
    UpdateTeamCount(lord, army.cityId());
    if (!IsOfTutorial(army)) UpdateTeamStatus(lord, army);
}
void StartMarch(Lord& lord, record::wararmy& army, Path path) {
    const int64_t next = path.front();
    path.erase(path.begin());
    StartMarch(lord, army, BuildPathKey(army.cityId(), next), lord.Now() + SecondsPerRoad(), path);
}

void StopInCity(Lord& lord, record::wararmy& army, int64_t city) {
    const int64_t former = army.cityId();
    army.Set({.cityId = city, .pathKey = 0, .moveEndTime = 0, .status = 0, .isInQueue = 0, .movePath = ""});
    for (int64_t changed : {former, city}) UpdateTeamCount(lord, changed);
    if (!IsOfTutorial(army)) UpdateTeamStatus(lord, army);
}

void ArriveInCity(Lord& lord, record::wararmy& army, int64_t city) {
    StopInCity(lord, army, city);
    auto* team = lord.Find<record::team>(army.teamId());
    if (team && !IsOfTutorial(army)) AddFatigue(lord, *team, LogicGlobalDef.Int("War_MoveEndTired"));
    const auto& state = City(lord, city);
    if (state.countryId() != CountryOf(lord) || state.status() != CityStage::Peace) JoinBattle(lord, army);
}

void ReachNextCity(Lord& lord, record::wararmy& army) {
    const auto [from, reached] = GetPathCity(army.pathKey());
    const auto& city = City(lord, reached);
    const int64_t country = CountryOf(lord);
    // The city was taken or became protected in the meantime.
    if (!IsOfTutorial(army) && !WhyNotAttack(city, country).empty()) {
        if (City(lord, from).countryId() != country) return SendHome(lord, army);
        return StartMarch(lord, army, BuildPathKey(reached, from), lord.Now() + SecondsPerRoad(), {});
    }
    Path further = NextCities(army);
    if (further.empty() || city.countryId() != country || city.status() != CityStage::Peace)
        return ArriveInCity(lord, army, reached);
    army.Set({.cityId = reached});
    if (!IsOfTutorial(army)) {
        const auto way = War().GetMovePath(reached, further.back(), country);
        if (!way || way->empty()) return StopInCity(lord, army, reached);
        further = *way;
    }
    StartMarch(lord, army, further);
}
const RowTimer reach{&record::wararmy::moveEndTime, [](RealmView& season, record::wararmy& army) {
    Lord& lord = season.realm().FindOrThrow(army.armyPlayerId());
    ScopedRecordSource scope(lord);
    ReachNextCity(lord, army);
}};
const RowTimer reachLesson{tutorialArmy, "moveEndTime", "", ReachNextCity};

// ---- orders

bool IsInCity(const record::wararmy& army, int64_t city) { return army.cityId() == city && !army.pathKey(); }

// Returns "" if the team has set out, or has joined the defence of the city in which it stands.
// Otherwise returns the reason.
std::string March(Lord& lord, int64_t teamId, int64_t target) {
    const auto& team = lord.FindOrThrow<record::team>({.dataId = teamId});
    auto& army = ArmyOf(lord, teamId);
    const MarchPlan plan = MarchPlan::Of(team, target, CountryOf(lord));
    if (!plan.refusal.empty()) return plan.refusal;
    if (plan.isThere) return JoinBattle(lord, army), "";
    if (plan.path.empty()) return "无法抵达该城";
    Path further(plan.path.begin() + 1, plan.path.end());
    if (!plan.moveEndTime) {
        StartMarch(lord, army, plan.path);
    } else if (plan.turnsBack) {
        const auto [from, to] = GetPathCity(army.pathKey());
        StartMarch(lord, army, BuildPathKey(to, from),
                   lord.Now() + SecondsPerRoad() - std::max<int64_t>(0, plan.moveEndTime - lord.Now()),
                   further);
    } else {
        StartMarch(lord, army, army.pathKey(), plan.moveEndTime, further);
    }
    return "";
}

// Sends every team that can march. If none can, throws the first one's reason.
void StartMarch(Lord& lord, const auto& orders) {
    std::string refusal;
    bool isAnyGone = false;
    for (const auto& [team, target] : orders) {
        const std::string why = March(lord, team, target);
        isAnyGone = isAnyGone || why.empty();
        if (refusal.empty()) refusal = why;
    }
    if (!isAnyGone) ThrowIfRefused(refusal);
}

const OnRequest move{[](Lord& lord, const request::War_MoveArmy& request) {
    for (const auto& [team, target] : request.orders) {
        const auto& city = City(lord, target);
        ThrowIfRefused(WhyNotAttack(city, CountryOf(lord)));
        Require(!IsAtTruce(city, CountryOf(lord)), "休战期禁止出征");
        RequireRested(lord.FindOrThrow<record::team>({.dataId = team}));
    }
    StartMarch(lord, request.orders);
}};

const OnRequest moveLesson{[](Lord& lord, const request::War_Guide_MoveArmy& request) {
    for (const auto& [team, target] : request.orders) {
        auto& army = ArmyOf(lord, team, tutorialArmy);
        const int64_t road = army.pathKey();
        Require(army.status() >= 0, "队伍战斗中");
        if (const int64_t end = GetPathCity(road).second; !road)
            StartMarch(lord, army, FindTutorialWay(lord, army.cityId(), target));
        else
            army.Set({.movePath = end == target ? "" : JoinCityIds(FindTutorialWay(lord, end, target))});
    }
}};

void Teleport(Lord& lord, const std::vector<int64_t>& teams, int64_t id, const char* tag) {
    const auto& city = City(lord, id);
    Require(city.countryId() == CountryOf(lord), "该城不属于你的国家");
    const bool isLesson = tag == std::string_view(tutorialArmy);
    Require(isLesson || War().IsWarBigCity(id) || Offices().isAssembleCity(id), "无法抵达该城");
    RequireOwnTeams(lord, teams);
    std::vector<record::wararmy*> here, elsewhere;
    for (const int64_t team : teams) {
        auto& army = ArmyOf(lord, team, tag);
        const int64_t doing = TeamState::Of(*lord.Find<record::team>(team)).doing;
        Require(doing != TEAM_STATUS_RAID && doing != TEAM_STATUS_PATHBREAK, "队伍正在忙碌中");
        Require(army.deadTime() <= lord.Now(), "队伍复活中");
        Require(army.status() >= 0, "队伍战斗中");
        (IsInCity(army, id) ? here : elsewhere).push_back(&army);
    }
    Require(here.empty() || city.status() != CityStage::Peace, "队伍已在本城");
    Pay(lord, {PriceToTeleport(city)}, static_cast<int>(here.size() + elsewhere.size()));
    for (auto* army : here) JoinBattle(lord, *army);
    for (auto* army : elsewhere) ArriveInCity(lord, *army, id);
}
const OnRequest teleport{[](Lord& lord, const request::War_TransArmy& request) {
    Teleport(lord, request.teamIds, request.cityId, "wararmy");
}};
const OnRequest teleportLesson{[](Lord& lord, const request::War_Guide_TransArmy& request) {
    Teleport(lord, request.teamIds, request.cityId, tutorialArmy);
}};

// Sends teams to defend a city. They were busy when it was attacked, and the player has been asked since.
const OnRequest defend{[](Lord& lord, const request::War_MoveIn_NoticeCityInBattle& request) {
    auto orders = request.orders;
    std::erase_if(orders, [&lord](const auto& order) {
        return IsInCity(ArmyOf(lord, order.teamId), order.cityId) &&
               City(lord, order.cityId).status() == CityStage::Peace;
    });
    StartMarch(lord, orders);
}};

}  // namespace

record::wararmy& ArmyOf(Lord& lord, int64_t team, const char* tag) {
    const record::wararmy::Fields own{.teamId = team, .armyPlayerId = lord.playerId()};
    if (Row* army = lord.FindOne(tag, own)) return As<record::wararmy>(*army);
    const auto* hero = lord.Find<record::hero>(lord.FindOrThrow<record::team>({.dataId = team}).heroId());
    const int64_t home = Capital(lord, tag);
    auto& army = As<record::wararmy>(lord.Add(tag, own));
    army.Set({.heroTmplId = hero ? hero->tmplId() : 0,
              .cityId = home,
              .name = lord.FindOrThrow<record::player>().name()});
    UpdateTeamCount(lord, home);
    return army;
}

void DeleteArmy(Lord& lord, record::wararmy& army) {
    const int64_t city = army.cityId();
    lord.Delete(army);
    UpdateTeamCount(lord, city);
}

void SendHome(Lord& lord, record::wararmy& army) {
    StopInCity(lord, army, Capital(lord, army.tag().c_str()));
}

void MarchHome(Lord& lord, record::wararmy& army) {
    const auto way = War().GetMovePath(army.cityId(), Country(lord).homeCity(), CountryOf(lord));
    if (!way || way->empty()) return SendHome(lord, army);
    StartMarch(lord, army, *way);
}

void UpdateTeamCount(RealmView& world, int64_t id) {
    auto* city = world.FindOne<record::warcity>({.cityId = id});
    if (!city || RoomOf(*city).kind == Room::Lord) return;
    const auto teams = world.All<record::wararmy>({.cityId = id, .pathKey = 0});
    city->Set({.teamAmt = static_cast<int64_t>(teams.size())});
}

}  // namespace dev
