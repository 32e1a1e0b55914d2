#include "devserver/features/citybattle.h"

#include "base/log.h"
#include "config/warmap.h"
#include "devserver/features/alliancecities.h"
#include "devserver/features/armylife.h"
#include "devserver/features/chat.h"
#include "devserver/features/deeds.h"
#include "devserver/features/marches.h"
#include "devserver/features/monsters.h"
#include "devserver/features/reports.h"
#include "devserver/features/wartutorial.h"
#include "devserver/markup.h"
#include "message/warmap.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/army.h"
#include "row/battles.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityrecovery.h"
#include "rules/war/devotiontiers.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

constexpr int64_t fighting = -1;  // `status` of an army
using namespace CityStage;

record::warcity& City(RealmView& world, int64_t id) {
    return world.FindOrThrow<record::warcity>({.cityId = id});
}
bool IsOfTutorial(const record::warcity& city) { return RoomOf(city).kind == Room::Lord; }
int64_t TimeAfter(RealmView& world, const char* seconds) { return world.Now() + LogicGlobalDef.Int(seconds); }
// A country number for attackers without a country. Its bit is set in a city's
// `attackCountry`, but not in a battle's.
constexpr int64_t nobodys = 7;
int64_t CountryBit(int64_t country) { return int64_t{1} << (country - 1); }
int64_t AttackingCountryBits(const record::warcity& city) {
    return city.attackCountry() & ~CountryBit(nobodys);
}

// ---- warnings

bool HasInterestIn(Lord& lord, const record::warcity& city) {
    const int64_t id = city.cityId();
    const auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
    if (!joiner || city.countryId() != joiner->countryId()) return false;
    return joiner->cityId() == id || joiner->castellanCityId() == id ||
           lord.FindOne<record::warplyPowerCity>({.cityId = id}) ||
           lord.FindOne<record::wararmy>({.armyPlayerId = lord.playerId(), .cityId = id, .pathKey = 0});
}

void UpdateWarnings(RealmView& world) {
    auto attacked = world.All<record::warcity>();
    std::erase_if(attacked,
                  [](const record::warcity* city) { return city->status() == Peace || IsOfTutorial(*city); });
    for (Lord* lord : LordsOf(world))
        lord->FindOrThrow<row::dsplayerinfo>({.infoPlayerId = lord->playerId()})
            .Set({.underAttack = std::ranges::count_if(
                      attacked, [&](const record::warcity* city) { return HasInterestIn(*lord, *city); })});
}

// ---- stones against the wall

void ThrowStones(RealmView& world, record::warcity& city, int64_t battle, const row::warbattleteam& team) {
    const config::chariotlevel chariot = War().GetWarCarTmpl(2).levelcost().Sub(team.warChariot());
    const double strength = 100 + chariot.value(),
                 wall =
                     100 + War().SumWarCityPublicBuild(city.cityId(), CityBuilding::Wall, "durablePercent");
    const auto stone = static_cast<int64_t>(War().GetWarCityCofig().stone() * strength / wall);
    city.Set({.durable = std::max<int64_t>(0, city.durable() - stone)});
    EarnBattleDevotion(world, battle, team,
                       War().GetWarCityBuildingPowerTmpl(city.cityId()).hitgatecountrydevote());
}

// ---- a battle's end

int64_t GuardsLeft(RealmView& world, int64_t city) {
    return std::ranges::count_if(TeamsInLine(world, city, true),
                                 [](const row::warbattleteam* team) { return team->armyPlayerId() == 0; });
}

// Returns the country that gets the city: the attacking country whose lords earned most devotion. In a tie,
// it is the country of the front team.
int64_t Conqueror(RealmView& world, const record::warcity& city, int64_t battle) {
    const std::vector<row::warbattleteam*> attackers = TeamsInLine(world, city.cityId(), false);
    const int64_t front = attackers.front()->countryId();
    std::map<int64_t, int64_t> devotion;
    for (Lord* lord : LordsWhoSeeCity(world, city.cityId()))
        if (const auto* part = lord->FindOne<record::battledevote>({.battleId = battle}))
            devotion[Joiner(*lord).countryId()] += part->devote();
    int64_t best = front;
    for (const auto& [country, amount] : devotion)
        if (country != city.countryId() && amount > devotion[best]) best = country;
    return best;
}

// Returns the lord of the city's new country who earned most devotion, or null.
const Lord* MostDevoted(RealmView& world, const record::warcity& city, int64_t battle) {
    const Lord* best = nullptr;
    int64_t most = 0;
    for (Lord* lord : LordsOf(world)) {
        const auto* part =
            lord->FindOne<record::battledevote>({.battleId = battle, .warPlayerId = lord->playerId()});
        if (!part || Profile(*lord).countryId() != city.countryId() || (best && part->devote() <= most))
            continue;
        best = lord;
        most = part->devote();
    }
    return best;
}

// Removes what the previous owner's lords had in the city.
void EvictResidents(RealmView& world, record::warcity& city) {
    const int64_t id = city.cityId(), former = city.countryId();
    UnseatCastellan(world, id);
    for (Lord* lord : LordsOf(world)) {
        auto& joiner = Joiner(*lord);
        if (joiner.countryId() != former) continue;
        ScopedRecordSource scope(*lord);
        GiveUpFief(*lord, id);
        for (auto* shadow : lord->All<record::warcityshadow>({.cityId = id})) DeleteShadow(*lord, *shadow);
        if (joiner.cityId() == id) joiner.Set({.cityId = Country(*lord).homeCity()});
        for (auto* army : lord->All<record::wararmy>(
                 {.armyPlayerId = lord->playerId(), .cityId = id, .pathKey = 0, .status = 0}))
            SendHome(*lord, *army);
    }
}

// Battles for large cities also pay lords by their rank in devotion, whether the city fell or was held.
void RewardBattleRanks(RealmView& world, const record::warcity& city, int64_t battle, int64_t former) {
    const int64_t id = city.cityId();
    const script::Table tiers = IsCapitalBattle(id, former) ? SeasonRewardTiers() : BattleRewardTiers(id);
    for (Lord* lord : LordsOf(world)) {
        if (!lord->FindOne<record::battledevote>({.battleId = battle}) ||
            Joiner(*lord).countryId() != city.countryId())
            continue;
        const auto* place =
            lord->FindOne<record::battledevoterank>({.battleId = battle, .warPlayerId = lord->playerId()});
        ScopedRecordSource scope(*lord);
        if (former != city.countryId()) CountDeed(*lord, "city", 1, id);
        if (!War().IsWarBigCity(id)) continue;
        const DropList reward = TierDrops(tiers, place ? place->rank() : 0);
        Give(*lord, reward);
        NoteReward(*lord, battle, id, reward);
    }
}

void HandOverCity(RealmView& world, record::warcity& city, int64_t battle) {
    const int64_t id = city.cityId(), former = city.countryId(), holder = Conqueror(world, city, battle);
    if (!IsOfTutorial(city)) EvictResidents(world, city);
    city.Set({.countryId = holder,
              .safeEndTime = world.Now() + War().GetWarCityBuildingPowerTmpl(id).citySafeTime()});
    if (IsOfTutorial(city)) return CountDeed(world.realm().FindOrThrow(RoomOf(city).id), "city", 1, id);
    RewardBattleRanks(world, city, battle, former);
    HandOverToAlliance(world, city, MostDevoted(world, city, battle));
    UpdateForces(world);
    HandleOwnerChange(world, holder, id);
    if (holder) Proclaim(world.realm(), ConquestNews(holder, id), RoomOf(city));
}

enum class Outcome { Fell, Held, CalledOff };

void EndBattle(RealmView& world, Row& battle, Outcome outcome) {
    const bool cityFell = outcome == Outcome::Fell;
    const int64_t id = battle.Int("cityId"), battleId = battle.id();
    auto& city = City(world, id);
    city.Set({.durRecoverTime = world.Now(), .isRecover = cityFell ? 0 : GuardsLeft(world, id)});
    const int64_t defender = city.countryId();
    if (cityFell) HandOverCity(world, city, battleId);
    if (outcome == Outcome::Held && !IsOfTutorial(city)) RewardBattleRanks(world, city, battleId, defender);
    CloseSummaries(world, defender, battleId, cityFell);
    city.Set({.attackCountry = 0, .status = 0, .npcDefAmt = 0});
    for (bool defends : {false, true})
        for (row::warbattleteam* team : TeamsInLine(world, id, defends)) {
            Lord* lord = world.realm().Find(team->armyPlayerId());
            const bool isStranger = team->countryId() != city.countryId();
            const int64_t own = team->shadowDsArmyId() ? 0 : team->teamId();
            LeaveBattle(world, *team, false);
            if (!lord || !own || !isStranger || IsOfTutorial(city)) continue;
            ScopedRecordSource scope(*lord);
            MarchHome(*lord, ArmyOf(*lord, own));
        }
    world.DeleteAll<row::warcityfight>({.battleId = battleId});  // the current fight
    world.Delete(battle);
    if (IsOfTutorial(city)) return;
    EndMonsterSiege(world, city);
    UpdateWarnings(world);
}

// Takes the battle's next turn. If that fails, ends the siege, so that nobody waits forever.
template <class Battle>
auto TakeTurn(void (*turn)(RealmView&, Battle&)) {
    return [turn](RealmView& world, Battle& battle) {
        const auto does = [&](const char* what, const std::function<void()>& work) {
            return base::RunGuarded(what, [&] { world.realm().RunTransaction(world, work); });
        };
        // The next attempt, if ending the siege fails as well.
        battle.Set({.turnTime = TimeAfter(world, "War_BattleWaitTime")});
        if (!does("a siege's round", [&] { turn(world, battle); }))
            does("a siege's end", [&] { EndBattle(world, battle, Outcome::CalledOff); });
    };
}

// ---- inside the city

void SendFightToWatchers(RealmView& world, const row::warcitybattle& battle, const row::warcityfight& fight) {
    for (Lord* lord : LordsWatchingBattle(world, battle.cityId()))
        SendFight(*lord, battle.id(), battle.cityId(), fight.attacker(), fight.defender(), fight.startTime(),
                  fight.record());
}

void BeginFight(RealmView& world, row::warcitybattle& battle, row::warbattleteam& attacker,
                row::warbattleteam& defender) {
    const std::string record = MakeFightRecord(world, attacker, defender);
    const FieldPtr fought = SimulateRecordedFight(record);
    const auto lasts =
        static_cast<int64_t>(std::ceil(fought->m_nCombatUseTime / 1000.0 + fought->m_fCombatUseTime));
    const auto& fight = world.Add<row::warcityfight>(RoomOf(battle), {.battleId = battle.id(),
                                                                      .attacker = attacker.id(),
                                                                      .defender = defender.id(),
                                                                      .startTime = world.Now(),
                                                                      .record = record});
    battle.Set({.turnTime = world.Now() + std::max(lasts, LogicGlobalDef.Int("War_CombatMinTurnTime")) +
                            LogicGlobalDef.Int("War_CombatTurnDelayTime")});
    SendFightToWatchers(world, battle, fight);
}

// Applies a fight's result after the clients have shown it.
void EndFight(RealmView& world, const row::warcitybattle& battle, row::warcityfight& fight) {
    auto *attacker = world.Find<row::warbattleteam>(fight.attacker()),
         *defender = world.Find<row::warbattleteam>(fight.defender());
    if (attacker && defender) SettleFight(world, battle.id(), *attacker, *defender, fight.record());
    world.Delete(fight);
}

void FightTurn(RealmView& world, row::warcitybattle& battle) {
    const int64_t id = battle.cityId();
    auto& city = City(world, id);
    const auto front = [&](bool defends) {
        const std::vector<row::warbattleteam*> line = TeamsInLine(world, id, defends);
        return line.empty() ? nullptr : line.front();
    };
    if (auto* fight = world.FindOne<row::warcityfight>({.battleId = battle.id()})) {
        EndFight(world, battle, *fight);
    } else if (!front(false) || (!front(true) && city.durable() <= 0)) {
        return EndBattle(world, battle, front(false) ? Outcome::Fell : Outcome::Held);
    } else if (!front(true)) {
        ThrowStones(world, city, battle.id(), *front(false));
        RankDevotion(world, battle.id());
        battle.Set({.durable = city.durable()});
    }
    city.Set({.npcDefAmt = GuardsLeft(world, id)});
    UpdateQueues(world, battle);
    row::warbattleteam *attacker = front(false), *defender = front(true);
    if (attacker && defender) return BeginFight(world, battle, *attacker, *defender);
    const bool throws = attacker && city.durable() > 0;
    // Waits at least a second, so that players see the last step before the battle ends.
    battle.Set({.turnTime = world.Now() + (throws ? LogicGlobalDef.Int("War_WarCityDurableTime") : 1)});
}
const RowTimer turn{&row::warcitybattle::turnTime, TakeTurn(FightTurn)};

row::warcitybattle& BeginBattleInside(RealmView& world, record::warcity& city, int64_t firstTurn) {
    city.Set({.status = Inside});
    const int64_t whole = War().GetWarMapTmpl(city.cityId()).durable();
    auto& battle = world.Add<row::warcitybattle>(RoomOf(city), {.cityId = city.cityId(),
                                                                .durable = city.durable(),
                                                                .maxDurable = std::max<int64_t>(1, whole),
                                                                .attackCountry = AttackingCountryBits(city),
                                                                .turnTime = firstTurn});
    UpdateQueues(world, battle);
    return battle;
}

// ---- at the gate

void PlaceAtGate(RealmView& world, row::warcitygatebattle& gate) {
    int64_t place = 0;
    for (row::warbattleteam* team : TeamsInLine(world, gate.cityId(), false)) team->Set({.showPos = ++place});
    gate.Set({.attackAmt = place, .posamount = place});
}

// Lets one team fight the next guards in front of the gate: the first team whose player has sent it forward,
// or has set it to fight by itself.
void FightAtGate(RealmView& world, row::warcitygatebattle& gate) {
    const std::vector<row::warbattleteam*> guards = TeamsInLine(world, gate.cityId(), true);
    const auto* assassination = world.FindOne<row::warcityfight>({.battleId = gate.id()});
    const int64_t busy = assassination ? assassination->defender() : 0;
    const auto isGuard = [busy](const auto* team) { return team->armyPlayerId() == 0 && team->id() != busy; };
    const auto guard = std::ranges::find_if(guards, isGuard);
    for (row::warbattleteam* team : TeamsInLine(world, gate.cityId(), false)) {
        Lord* lord = world.realm().Find(team->armyPlayerId());
        auto* army =
            lord
                ? lord->FindOne<record::wararmy>({.teamId = team->teamId(), .armyPlayerId = lord->playerId()})
                : nullptr;
        if (!army || team->id() == gate.atkDataId()) continue;
        const auto* choice = lord->FindOne<record::warcityIsAuto>({.battleId = gate.id(), .isAuto = 1});
        if (!army->isInQueue() && !(choice && army->gateColdTime() <= world.Now())) continue;
        if (guard == guards.end()) return;
        army->Set({.isInQueue = 0, .gateColdTime = TimeAfter(world, "War_GateAskColdTime")});
        SettleFight(world, gate.id(), *team, **guard, MakeFightRecord(world, *team, **guard));
        return;
    }
}

void MoveDevotion(RealmView& world, int64_t from, int64_t to) {
    for (Lord* lord : LordsOf(world))
        for (const char* tag : {"battledevote", "battledevoterank"})
            for (Row* row : lord->All(tag, {{"battleId", from}})) row->Set("battleId", to);
}

void GateTurn(RealmView& world, row::warcitygatebattle& gate) {
    auto& city = City(world, gate.cityId());
    for (const row::warbattleteam* team : TeamsInLine(world, gate.cityId(), false))
        ThrowStones(world, city, gate.id(), *team);
    FightAtGate(world, gate);
    city.Set({.npcDefAmt = GuardsLeft(world, gate.cityId())});
    RankDevotion(world, gate.id());
    if (TeamsInLine(world, gate.cityId(), false).empty()) return EndBattle(world, gate, Outcome::Held);
    gate.Set({.turnTime = TimeAfter(world, "War_WarCityGateTime")});
    PlaceAtGate(world, gate);
    // The gate still stands, or an assassination there hasn't ended yet.
    if (city.durable() > 0 || gate.atkDataId()) return;
    const int64_t former = gate.id();
    world.Delete(gate);
    // If there are defenders, their fight starts at once. Otherwise the city's fall is delayed, so that
    // players who watched the gate see it.
    const bool isDefended = !TeamsInLine(world, city.cityId(), true).empty();
    MoveDevotion(
        world, former,
        BeginBattleInside(world, city, isDefended ? world.Now() : TimeAfter(world, "War_WarCityGateTime"))
            .id());
}
const RowTimer gateTurn{&row::warcitygatebattle::turnTime, TakeTurn(GateTurn)};

// ---- the beginning of a battle

void AddShadows(RealmView& world, const record::warcity& city) {
    for (Lord* lord : LordsOf(world)) {
        if (Joiner(*lord).countryId() != city.countryId()) continue;
        for (const auto* shadow : lord->All<record::warcityshadow>({.cityId = city.cityId()})) {
            const auto* copy = lord->FindOne<row::dsArmyteam>({.armyId = shadow->dsArmyId()});
            if (!copy) continue;
            BattleTeam team{.cityId = city.cityId(),
                            .country = city.countryId(),
                            .player = lord->playerId(),
                            .hero = copy->heroTmplId(),
                            .heroLevel = copy->heroLevel(),
                            .heroStar = copy->heroStar(),
                            .defends = true,
                            .name = lord->FindOrThrow<record::player>().name(),
                            .soldiers = {}};
            for (const auto* stack : lord->All<record::dsArmyteamsoldier>({.teamId = copy->id()}))
                if (const int64_t alive = stack->amount() - stack->deadAmt(); alive > 0)
                    team.soldiers.push_back({stack->tmplId(), alive, stack->level(), stack->star()});
            if (!team.soldiers.empty())
                AddBattleTeam(world, team).Set({.shadowDsArmyId = shadow->dsArmyId()});
        }
    }
}

int64_t ChariotLevel(const record::warjoiner& joiner, const char* field) {
    const int64_t from = LogicGlobalDef.Int("War_ChariotWarTitleLeveLimit");
    return joiner.workId() < from ? 0 : std::max<int64_t>(1, joiner.Int(field));
}

void AddToBattle(RealmView& world, Lord& lord, record::wararmy& army, const record::warcity& city,
                 int64_t battle) {
    ScopedRecordSource scope(lord);
    const auto& joiner = Joiner(lord);
    const auto* own = lord.Find<record::team>(army.teamId());
    const auto* hero = own ? lord.Find<record::hero>(own->heroId()) : nullptr;
    BattleTeam team{.cityId = city.cityId(),
                    .country = joiner.countryId(),
                    .player = lord.playerId(),
                    .team = army.teamId(),
                    .hero = army.heroTmplId(),
                    .heroLevel = hero ? hero->level() : 1,
                    .heroStar = hero ? hero->star() : 0,
                    .defends = joiner.countryId() == city.countryId(),
                    .name = lord.FindOrThrow<record::player>().name(),
                    .soldiers = {}};
    for (const auto* stack : lord.All<record::teamsoldier>({.teamId = army.teamId()}))
        if (stack->amount() > 0)
            team.soldiers.push_back(
                {stack->tmplId(), stack->amount(), stack->level(), StarsOfSoldier(lord, stack->tmplId())});
    if (team.soldiers.empty()) return;
    row::warbattleteam& row = AddBattleTeam(world, team);
    row.Set({.level = lord.FindOrThrow<record::player>().level(),
             .warChariot = ChariotLevel(joiner, "attackCityChariotLv"),
             .crossBow = ChariotLevel(joiner, "crossbowChariotLv"),
             .tiredTime = own ? own->tiredTime() : 0});
    army.Set({.status = fighting});
    if (!IsOfTutorial(city)) UpdateTeamStatus(lord, army);
    FindOrAdd<record::battledevote>(lord, {.battleId = battle, .warPlayerId = lord.playerId()});
    record::warcityIsAuto::Fields choice{.battleId = battle, .joinPlayerId = lord.playerId()};
    if (city.status() == AtGate && !lord.FindOne<record::warcityIsAuto>(choice)) {
        choice.isAuto = 1;
        lord.Add<record::warcityIsAuto>(choice);
    }
}

// Adds the teams in the city to its defence. If a team is busy, the client is notified and asks the
// player once the team is free.
void CallDefenders(RealmView& world, const record::warcity& city, int64_t battle) {
    for (auto* army : world.All<record::wararmy>({.cityId = city.cityId(), .pathKey = 0, .status = 0})) {
        Lord* lord = world.realm().Find(army->armyPlayerId());
        if (!lord || army->deadTime() || Joiner(*lord).countryId() != city.countryId()) continue;
        const auto* team = lord->Find<record::team>(army->teamId());
        if (team && IsIdle(*team))
            AddToBattle(world, *lord, *army, city, battle);
        else if (team)
            lord->Send(push::War_NoticeToPlayer_CityInBattle{.teamId = team->id(), .cityId = city.cityId()});
    }
}

Row& FindBattleAt(RealmView& world, int64_t city) {
    if (auto* gate = world.FindOne<row::warcitygatebattle>({.cityId = city})) return *gate;
    return world.FindOrThrow<row::warcitybattle>({.cityId = city});
}

void BeginSiege(RealmView& world, record::warcity& city) {
    const int64_t id = city.cityId(), guards = static_cast<int64_t>(GarrisonRecovery(city).Now());
    if (War().IsWarBigCity(id) && city.durRecoverTime() > 0)
        city.Set({.durable = static_cast<int64_t>(WallRecovery(city).Now())});
    else if (War().IsLostCity(id))
        city.Set({.durable = War().GetWarMapTmpl(id).durable()});
    const int64_t firstTurn = TimeAfter(world, "War_BattleWaitTime");
    city.Set({.npcDefAmt = guards});
    for (const int64_t team : Garrison(city)) AddGuards(world, city, team, true, city.countryId());
    if (War().GetWarMapTmpl(id).gate() && city.durable() > 0) {
        city.Set({.status = AtGate});
        world.Add<row::warcitygatebattle>(RoomOf(city), {.cityId = id, .turnTime = firstTurn});
    } else {
        BeginBattleInside(world, city, firstTurn);
    }
    for (Lord* lord : LordsWhoSeeCity(world, id))
        lord->DeleteAll<record::warcitybattlejoiner>({.cityId = id});
    if (IsOfTutorial(city)) return;
    CallDefenders(world, city, FindBattleAt(world, id).id());
    AddShadows(world, city);
}

// Begins a battle at the city if there is none, and lets teams join it. `country` is 0 for teams without a
// country. `stepUp` adds the teams.
void JoinSiege(RealmView& world, record::warcity& city, int64_t country,
               const std::function<void(int64_t battle)>& stepUp) {
    if (country != city.countryId())
        city.Set({.attackCountry = city.attackCountry() | CountryBit(country ? country : nobodys)});
    const bool begins = city.status() == Peace;
    if (begins) BeginSiege(world, city);
    Row& battle = FindBattleAt(world, city.cityId());
    stepUp(battle.id());
    if (begins && IsOfTutorial(city)) SendHelp(world, city);
    if (auto* inside = dynamic_cast<row::warcitybattle*>(&battle)) {
        inside->Set({.attackCountry = AttackingCountryBits(city)});
        UpdateQueues(world, *inside);
    } else {
        PlaceAtGate(world, As<row::warcitygatebattle>(battle));
    }
    if (!IsOfTutorial(city)) UpdateWarnings(world);
}

// A lord who leaves the war takes their teams out of all battles.
const OnLeaveWar desert{[](Lord& lord) {
    for (auto* team : lord.All<row::warbattleteam>({.armyPlayerId = lord.playerId()})) {
        lord.DeleteAll<record::warbattleteamsoldier>({.teamId = team->id()});
        lord.Delete(*team);
    }
}};

}  // namespace

std::vector<int64_t> Garrison(const record::warcity& city) {
    std::vector<int64_t> teams;
    const int64_t id = city.cityId(), more = FullGarrisonSize(id) - War().GetCityNpcAmount(id);
    const auto rows = War().GetWarCityArmyTmpl(id);
    for (int i = 1; i <= rows.Length(); ++i)
        teams.insert(teams.end(), static_cast<size_t>(rows.Sub(i).amount() + (i == 1 ? more : 0)),
                     rows.Sub(i).teamId());
    const auto gone =
        std::max<int64_t>(0, std::ssize(teams) - static_cast<int64_t>(GarrisonRecovery(city).Now()));
    teams.erase(teams.begin(), teams.begin() + gone);
    return teams;
}

std::string ConquestNews(int64_t country, int64_t city) {
    return Markup("{country}占领了{city}",
                  {{"country", War().GetHomePlaceName(country)}, {"city", War().GetWarMapTmpl(city).name()}});
}

void JoinBattle(Lord& lord, record::wararmy& army) {
    auto& city = City(lord, army.cityId());
    const auto join = [&](RealmView& world) {
        JoinSiege(world, city, Joiner(lord).countryId(),
                  [&](int64_t battle) { AddToBattle(world, lord, army, city, battle); });
    };
    if (IsOfTutorial(city)) return join(lord);
    RealmView season = ViewOfSeason(lord.realm(), RoomOf(city).id);
    ScopedRecordSource rules(season);
    join(season);
}

void Attack(RealmView& season, record::warcity& city, int64_t country, const std::vector<int64_t>& teams) {
    JoinSiege(season, city, country, [&](int64_t) {
        for (int64_t team : teams)
            AddGuards(season, city, team, false, country).Set({.name = country ? "巡逻队" : "攻城怪物"});
    });
}

void CancelBattle(RealmView& season, record::warcity& city) {
    if (city.status() != Peace) EndBattle(season, FindBattleAt(season, city.cityId()), Outcome::CalledOff);
}

}  // namespace dev
