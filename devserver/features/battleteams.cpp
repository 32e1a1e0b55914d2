// Teams in battles at war cities, their fights and rewards.
#include <deque>

#include "battle/field.h"
#include "config/soldiers.h"
#include "config/warmap.h"
#include "devserver/features/armylife.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "devserver/features/marches.h"
#include "devserver/features/monsters.h"
#include "devserver/features/postedteams.h"
#include "devserver/features/reports.h"
#include "devserver/features/wartutorial.h"
#include "message/battles.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/army.h"
#include "row/battles.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/losses.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/tiredness.h"
#include "rules/social/mailexparam.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warmodifiers.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

Lord* OwnerOf(RealmView& world, const row::warbattleteam& team) {
    return team.armyPlayerId() ? world.realm().Find(team.armyPlayerId()) : nullptr;
}
bool IsOfTutorial(const row::warbattleteam& team) { return RoomOf(team).kind == Room::Lord; }

script::Table TeamFromTemplate(int64_t id) {
    script::Table info = CombatTeams().GetTeamInfoByTmpl(id);
    if (info) Battles().ApplyPlayerLvMonster(info, id, War().SeasonWorldLevel());
    return info;
}

script::Table TeamFromRows(RealmView& world, const row::warbattleteam& team) {
    script::Table stacks = script::Table::New();
    for (const auto* stack : world.All<record::warbattleteamsoldier>({.teamId = team.id()}))
        stacks.Append(script::Table::New({{"tmplId", stack->tmplId()},
                                          {"count", stack->amount()},
                                          {"level", stack->level()},
                                          {"star", stack->star()},
                                          {"initpos", stack->pos()}}));
    const script::Table hero = script::Table::New({{"tmplId", team.heroTmplId()},
                                                   {"level", team.heroLevel()},
                                                   {"star", team.heroStar()},
                                                   {"skills", script::Table::New()}});
    return CombatTeams().GetTeamInfoByTmpl(
        script::Table::New({{"name", team.name()}, {"hero", hero}, {"soldiers", stacks}}));
}

// Applies the bonuses of the team's lord, of its country and of the city.
void ApplyBonuses(RealmView& world, const row::warbattleteam& team, const script::Table& info) {
    if (IsOfTutorial(team)) return;
    Lord* lord = OwnerOf(world, team);
    const auto* own = lord ? lord->Find<record::team>(team.teamId()) : nullptr;
    std::optional<ScopedRecordSource> scope;
    if (lord) scope.emplace(*lord);
    const int64_t country = team.countryId();
    const bool defends = team.isDefence() > 0;
    AddWarModifiers(info,
                    {.cityId = team.cityId(),
                     .countryId = country,
                     .defends = defends,
                     .isMonster = !country && !defends,
                     .tired = own ? TiredPoints(own->tiredTime()) : 0},
                    lord != nullptr);
}

// The team's present state in the battle, with its losses.
script::Table TeamWithLosses(RealmView& world, row::warbattleteam& team) {
    script::Table info;
    if (Lord* lord = OwnerOf(world, team); lord && team.shadowDsArmyId()) {
        ScopedRecordSource scope(*lord);
        const auto shadows = TeamsOfPostedArmy(team.shadowDsArmyId());
        if (!shadows.empty()) info = shadows.front();
    } else if (lord) {
        ScopedRecordSource scope(*lord);
        info = CombatTeams().GetTeamInfoByData(team.teamId());
    } else if (team.teamId()) {
        info = TeamFromTemplate(team.teamId());
    }
    if (!info) info = TeamFromRows(world, team);
    if (!info) throw std::logic_error("a team without soldiers can't fight for a city");
    script::Table standing = script::Table::New(), all = info.Sub("soldiers");
    for (int i = 1; i <= all.Length(); ++i) {
        const config::soldiertype kind = all.Sub(i).Sub("info").Sub("template");
        const auto* stack =
            world.FindOne<record::warbattleteamsoldier>({.teamId = team.id(), .tmplId = kind.tmplid()});
        const int64_t left = stack ? stack->amount() - stack->deadAmt() : 0;
        if (left <= 0) continue;
        all.Sub(i).Set("count", left);
        standing.Append(all.Sub(i));
    }
    info.Set("soldiers", standing);
    ApplyBonuses(world, team, info);
    return info;
}
script::Table SerializeWithLosses(RealmView& world, row::warbattleteam& team) {
    return Battles().TeamInfoForSaving(TeamWithLosses(world, team));
}

void AddToDeadCount(RealmView& world, const char* stacks, int64_t team, const battle::CombatTeam& fought) {
    for (const auto& [soldier, lost] : LossesOf(fought))
        if (Row* stack = world.FindOne(stacks, {{"teamId", team}, {"tmplId", soldier->tmplid}}))
            stack->Set("deadAmt",
                       std::min(stack->Int("amount"), stack->Int("deadAmt") + static_cast<int64_t>(lost)));
}

void NoteLosses(RealmView& world, const row::warbattleteam& team, const battle::CombatTeam& fought) {
    AddToDeadCount(world, "warbattleteamsoldier", team.id(), fought);
    Lord* lord = OwnerOf(world, team);
    if (!lord || IsOfTutorial(team)) return;
    ScopedRecordSource scope(*lord);
    if (!team.shadowDsArmyId()) return void(TakeLosses(*lord, fought, 0));
    if (const auto* copy = lord->FindOne<row::dsArmyteam>({.armyId = team.shadowDsArmyId()}))
        AddToDeadCount(*lord, "dsArmyteamsoldier", copy->id(), fought);
}

record::battledevote& DevotionRow(Lord& lord, int64_t battle) {
    return FindOrAdd<record::battledevote>(lord, {.battleId = battle, .warPlayerId = lord.playerId()});
}

// Returns the loot for beating the guards, which depends on the season's world level.
DropList LootOf(const row::warbattleteam& guards) {
    config::garrisonloot loot;
    for (const auto& step : Config<config::warloot>().Sub(guards.dropkeyId()).worldlvgroup().Rows())
        if (!loot || step.worldlevel() <= War().SeasonWorldLevel()) loot = step;
    return ReadDrops(loot.droplist());
}

DropList TakeLoot(Lord& lord, const row::warbattleteam& winner, const row::warbattleteam& guards) {
    DropList loot = LootOf(guards), given;
    for (Drop& drop : loot) {
        if (drop.type != DROP_TYPE::TeamHeroXP) continue;
        const auto* team = lord.Find<record::team>(winner.teamId());
        if (auto* hero = team ? lord.Find<record::hero>(team->heroId()) : nullptr)
            GainHeroExp(lord, *hero, static_cast<int64_t>(drop.amount));
        given.push_back(drop);
    }
    std::erase_if(loot, [](const Drop& drop) { return drop.type == DROP_TYPE::TeamHeroXP; });
    for (const Drop& drop : Give(lord, loot)) given.push_back(drop);
    return given;
}

DropList RewardWinner(RealmView& world, int64_t battle, row::warbattleteam& winner,
                      const row::warbattleteam& loser) {
    winner.Add({.winTimes = 1});  // wins in a row, since a beaten team leaves the battle
    Lord* lord = OwnerOf(world, winner);
    if (!lord) return {};
    ScopedRecordSource scope(*lord);
    FindOrAdd<record::warcitybattlejoiner>(*lord,
                                           {.cityId = winner.cityId(), .joinPlayerId = lord->playerId()})
        .Add({.winTimes = 1});
    const DropList loot = loser.dropkeyId() ? TakeLoot(*lord, winner, loser) : DropList();
    const int64_t part = DevotionRow(*lord, battle).id();
    for (const Drop& drop : loot)
        FindOrAdd<record::wartempdrop>(
            *lord, {.battledevoteId = part, .droptype = drop.type, .dropparam = drop.param})
            .Add({.dropamount = static_cast<int64_t>(drop.amount)});
    lord->Send(
        push::War_BattleTeamDrop{.battleTeamId = winner.id(), .winTimes = winner.winTimes(), .prizes = loot});
    if (loser.dropkeyId() == bossLoot) RewardWarTeam(*lord);
    return loot;
}

// Deletes the records of what lords did in battles that are over. Players can see
// these records until midnight.
const DailyTimer teamsMidnight{0, 0, [](RealmView& season) {
    std::set<int64_t> battles, cities;
    for (const char* tag : {"warcitygatebattle", "warcitybattle"})
        for (const Row* battle : season.All(tag)) {
            battles.insert(battle->id());
            cities.insert(battle->Int("cityId"));
        }
    for (Lord* lord : LordsOf(season)) {
        for (const char* tag : {"battledevote", "battledevoterank", "warcityIsAuto"})
            for (Row* row : lord->All(tag)) {
                if (battles.contains(row->Int("battleId"))) continue;
                if (row->tag() == "battledevote")
                    lord->DeleteAll<record::wartempdrop>({.battledevoteId = row->id()});
                lord->Delete(*row);
            }
        for (auto* wins : lord->All<record::warcitybattlejoiner>())
            if (!cities.contains(wins->cityId())) lord->Delete(*wins);
    }
}};

bool IsWatched(Lord& lord, int64_t city) { return lord.Watches("battle", city); }
template <class Battle>
bool WatchesCity(Lord& lord, const Battle& row) {
    return IsWatched(lord, row.cityId());
}
const SendFilter gate{WatchesCity<row::warcitygatebattle>}, inside{WatchesCity<row::warcitybattle>},
    teams{WatchesCity<row::warbattleteam>};
const SendFilter soldiers{[](Lord& lord, const record::warbattleteamsoldier& stack) {
    const auto* team = lord.Find<row::warbattleteam>(stack.teamId());
    return team && WatchesCity(lord, *team);
}};

}  // namespace

row::warbattleteam& AddBattleTeam(RealmView& world, const BattleTeam& team) {
    const auto* city = world.FindOne<record::warcity>({.cityId = team.cityId});
    const Room room = city ? RoomOf(*city) : Room{Room::Season, world.RoomOf(Room::Season).value_or(0)};
    auto& row = world.Add<row::warbattleteam>(room, {.cityId = team.cityId,
                                                     .armyPlayerId = team.player,
                                                     .teamId = team.team,
                                                     .isDefence = team.defends ? 1 : 0,
                                                     .name = team.name,
                                                     .level = team.heroLevel,
                                                     .countryId = team.country,
                                                     .heroTmplId = team.hero,
                                                     .heroLevel = team.heroLevel,
                                                     .heroStar = team.heroStar});
    int64_t place = 0;
    for (const BattleStack& stack : team.soldiers)
        world.Add<record::warbattleteamsoldier>(room, {.teamId = row.id(),
                                                       .pos = ++place,
                                                       .tmplId = stack.type,
                                                       .star = stack.star,
                                                       .level = stack.level,
                                                       .amount = stack.amount});
    return row;
}

row::warbattleteam& AddGuards(RealmView& world, const record::warcity& city, int64_t id, bool defends,
                              int64_t country) {
    const script::Table info = TeamFromTemplate(id), hero = info.Sub("heroInfo"),
                        stacks = info.Sub("soldiers");
    BattleTeam team{.cityId = city.cityId(),
                    .country = country,
                    .team = id,
                    .hero = hero.Sub("template").Int("tmplid"),
                    .heroLevel = hero.Int("level"),
                    .heroStar = hero.Int("star"),
                    .defends = defends,
                    .name = info.Text("name"),
                    .soldiers = {}};
    for (int i = 1; i <= stacks.Length(); ++i) {
        const script::Table soldier = stacks.Sub(i).Sub("info");
        team.soldiers.push_back({soldier.Sub("template").Int("tmplid"), stacks.Sub(i).Int("count"),
                                 soldier.Int("level"), soldier.Int("star")});
    }
    row::warbattleteam& row = AddBattleTeam(world, team);
    row.Set({.dropkeyId = 1});
    return row;
}

std::vector<row::warbattleteam*> TeamsInLine(RealmView& world, int64_t cityId, bool defends) {
    return world.All<row::warbattleteam>({.cityId = cityId, .isDefence = defends ? 1 : 0});
}

// Returns the fight power of a team of guards. The result is cached: it depends only on the season's level,
// and lords played by the server compare the guards of many cities.
double PowerOfGuards(int64_t team) {
    static auto* known = new std::map<std::pair<int64_t, int64_t>, double>;
    const auto [place, isNew] = known->try_emplace({team, War().SeasonWorldLevel()});
    if (const script::Table info = isNew ? TeamFromTemplate(team) : script::Table())
        place->second = Soldiers().GetTeamInfoFightPower(info);
    return place->second;
}

double PowerOfSide(RealmView& world, const record::warcity& city, bool defends) {
    const int64_t id = city.cityId();
    double power = 0;
    // Teams fight one after another: two teams beat one that is 1.4 times as strong as each of them.
    const auto add = [&power](double team) { power = std::hypot(power, team); };
    const auto count = [&add](const script::Table& team) {
        add(team ? Soldiers().GetTeamInfoFightPower(team) : 0);
    };
    for (row::warbattleteam* team : TeamsInLine(world, id, defends)) count(TeamWithLosses(world, *team));
    if (!defends || city.status() != CityStage::Peace) return power;
    for (const int64_t team : Garrison(city)) add(PowerOfGuards(team));
    for (const auto* army : world.All<record::wararmy>({.cityId = id, .pathKey = 0, .deadTime = 0})) {
        Lord& lord = world.realm().FindOrThrow(army->armyPlayerId());
        ScopedRecordSource scope(lord);
        count(CombatTeams().GetTeamInfoByData(army->teamId()));
    }
    return power;
}

std::string MakeFightRecord(RealmView& world, row::warbattleteam& attacker, row::warbattleteam& defender) {
    return Serialize.serialize(
        script::Table::New({{"fieldId", LogicGlobalDef.Int("War_CombatFieldId")},
                            {"source", battle::FIELD_SOURCE::War},
                            {"maxTime", LogicGlobalDef.Int("War_CombatTurnTime")},
                            {"seed", 1 + world.realm().RandomBelow(INT32_MAX)},
                            {"atkTeam", script::Table::List({SerializeWithLosses(world, attacker)})},
                            {"defTeam", script::Table::List({SerializeWithLosses(world, defender)})}}));
}

// Simulates the recorded fight. The result is cached, since it is needed when the fight
// begins and when it ends.
FieldPtr SimulateRecordedFight(const std::string& record) {
    constexpr size_t most = 32;
    static auto* latest = new std::deque<std::pair<std::string, FieldPtr>>;
    const auto known = std::ranges::find(*latest, record, &std::pair<std::string, FieldPtr>::first);
    if (known != latest->end()) return known->second;
    const FieldPtr field = Battles().NewField(Battles().ReadCamera(ReadMailExParam(record)));
    field->PrepareCombat();
    field->StartCombat(false);
    latest->emplace_back(record, field);
    if (latest->size() > most) latest->pop_front();
    return field;
}

bool HasAttackerWon(const battle::CombatField& fought) { return fought.m_nResult == battle::RESULT::WIN; }

// Simulates the fight and applies its result. Anything but a victory counts as the attacker's defeat. So one
// team always leaves the battle, and no pair fights twice.
bool SettleFight(RealmView& world, int64_t battle, row::warbattleteam& attacker, row::warbattleteam& defender,
                 const std::string& record) {
    const FieldPtr field = SimulateRecordedFight(record);
    const battle::CombatField& fought = *field;
    const bool won = HasAttackerWon(fought);
    NoteLosses(world, attacker, *fought.m_tAtkArmy->m_tTeamList.front());
    NoteLosses(world, defender, *fought.m_tDefArmy->m_tTeamList.front());
    for (row::warbattleteam* team : {&attacker, &defender}) {
        const bool isWinner = won == (team == &attacker);
        EarnBattleDevotion(world, battle, *team,
                           LogicGlobalDef.Int(isWinner ? "War_BattleWinDevote" : "War_BattleLoseDevote"));
        Lord* lord = OwnerOf(world, *team);
        if (!lord) continue;
        ScopedRecordSource scope(*lord);
        auto* own = lord->Find<record::team>(team->teamId());
        if (own && !IsOfTutorial(*team))
            AddFatigue(*lord, *own,
                       LogicGlobalDef.Int(isWinner ? "War_BattleWinTired" : "War_BattleLoseTired"));
        CountDeed(*lord, isWinner ? "win" : "lose", 1, team->cityId());
    }
    const DropList loot = RewardWinner(world, battle, won ? attacker : defender, won ? defender : attacker);
    if (!IsOfTutorial(attacker)) NoteFight(world, battle, attacker, defender, {record, fought, loot});
    LeaveBattle(world, won ? defender : attacker, true);
    RankDevotion(world, battle);
    return won;
}

void LeaveBattle(RealmView& world, row::warbattleteam& team, bool isBeaten) {
    Lord* lord = OwnerOf(world, team);
    const bool isShadow = team.shadowDsArmyId() != 0;
    if (lord && !isShadow) {
        ScopedRecordSource scope(*lord);
        auto& army = ArmyOf(*lord, team.teamId(), IsOfTutorial(team) ? tutorialArmy : "wararmy");
        army.Set({.status = 0, .isInQueue = 0});
        if (isBeaten && !IsOfTutorial(team))
            MarkDead(*lord, army);
        else if (isBeaten)
            SendHome(*lord, army);
        else if (!IsOfTutorial(team))
            UpdateTeamStatus(*lord, army);
    } else if (lord && isShadow && isBeaten) {  // a beaten shadow is gone for good
        if (auto* shadow = lord->FindOne<record::warcityshadow>({.dsArmyId = team.shadowDsArmyId()}))
            DeleteShadow(*lord, *shadow);
    }
    world.DeleteAll<record::warbattleteamsoldier>({.teamId = team.id()});
    world.Delete(team);
}

void EarnBattleDevotion(RealmView& world, int64_t battle, const row::warbattleteam& team, int64_t devotion) {
    Lord* lord = OwnerOf(world, team);
    if (!lord) return;
    ScopedRecordSource scope(*lord);
    DevotionRow(*lord, battle).Add({.devote = devotion});
    EarnSeasonDevotion(*lord, devotion, team.cityId());
}

// Updates the ranking of the battle's lords by devotion, separately for each country.
void RankDevotion(RealmView& world, int64_t battle) {
    std::map<int64_t, std::vector<std::pair<int64_t, Lord*>>> countries;
    for (Lord* lord : LordsOf(world))
        if (const auto* part = lord->FindOne<record::battledevote>({.battleId = battle}))
            countries[Joiner(*lord).countryId()].emplace_back(part->devote(), lord);
    for (auto& [country, lords] : countries) {
        std::ranges::stable_sort(lords, std::greater(), [](const auto& lord) { return lord.first; });
        int64_t rank = 0;
        for (const auto& [devotion, lord] : lords) {
            auto& place = FindOrAdd<record::battledevoterank>(
                *lord, {.battleId = battle, .countryId = country, .warPlayerId = lord->playerId()});
            place.Set({.rank = ++rank, .devote = devotion, .name = Joiner(*lord).name()});
        }
    }
}

void SendFight(Lord& lord, int64_t battle, int64_t cityId, int64_t attacker, int64_t defender,
               int64_t startTime, const std::string& record) {
    lord.Send(push::War_PushWatchCombat{.battleId = battle,
                                        .cityId = cityId,
                                        .attackerId = attacker,
                                        .defenderId = defender,
                                        .startTime = static_cast<double>(startTime),
                                        .record = {record}});
}

std::vector<Lord*> LordsWhoSeeCity(RealmView& world, int64_t cityId) {
    const Room& room = RoomOf(world.FindOrThrow<record::warcity>({.cityId = cityId}));
    std::vector<Lord*> lords = LordsOf(world);
    std::erase_if(lords, [&](Lord* lord) { return !lord->IsIn(room); });
    return lords;
}

std::vector<Lord*> LordsWatchingBattle(RealmView& world, int64_t cityId) {
    std::vector<Lord*> lords = LordsWhoSeeCity(world, cityId);
    std::erase_if(lords, [&](Lord* lord) { return !lord->IsOnline() || !IsWatched(*lord, cityId); });
    return lords;
}

void UpdateQueues(RealmView& world, row::warcitybattle& battle) {
    constexpr int64_t places = 6;
    for (bool defends : {false, true}) {
        const std::vector<row::warbattleteam*> line = TeamsInLine(world, battle.cityId(), defends);
        for (int64_t place = 1; place <= places; ++place)
            battle.Set((defends ? "defQueue" : "atkQueue") + std::to_string(place),
                       place <= std::ssize(line) ? line[static_cast<size_t>(place) - 1]->id() : 0);
        int64_t place = 0;
        for (row::warbattleteam* team : line) team->Set({.battlePos = ++place <= places ? place : 0});
        battle.Set(defends ? "defenceAmt" : "attackAmt", static_cast<int64_t>(line.size()));
    }
}

}  // namespace dev
