// Requests about battles of the war.
#include "config/warmap.h"
#include "devserver/features/armylife.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "devserver/server.h"
#include "message/battles.h"
#include "record/army.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "row/own.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

void SendRunningFight(Lord& lord, int64_t city) {
    const auto* battle = lord.FindOne<row::warcitybattle>({.cityId = city});
    const row::warcityfight* fight =
        battle ? lord.FindOne<row::warcityfight>({.battleId = battle->id()}) : nullptr;
    if (fight)
        SendFight(lord, battle->id(), city, fight->attacker(), fight->defender(), fight->startTime(),
                  fight->record());
}

// Begins to show a battle. Its rows are sent again, since the client deletes them before it watches a battle.
void ShowBattle(Lord& lord, int64_t city) {
    lord.Watch("battle", city);
    for (const char* tag : {"warcitybattle", "warcitygatebattle", "warbattleteam"})
        lord.SendToClient(lord.All(tag, {{"cityId", city}}));
    for (const auto* team : lord.All<row::warbattleteam>({.cityId = city}))
        lord.SendToClient(lord.All<record::warbattleteamsoldier>({.teamId = team->id()}));
    SendRunningFight(lord, city);
}
const OnRequest enterBattle{
    [](Lord& lord, const request::War_CityBattleEnter& request) { ShowBattle(lord, request.cityId); }};
const OnRequest enterLesson{
    [](Lord& lord, const request::War_Guide_CityBattleEnter& request) { ShowBattle(lord, request.cityId); }};
const OnRequest leaveBattle{[](Lord& lord, const request::War_CityBattleLeave&) { lord.Watch("battle", 0); }};

const OnRequest seeScreen{[](Lord& lord, const request::War_SeeScreen& request) {
    lord.Send(push::War_SeeScreen{.screen = request.screen, .changes = request.changes + 1});
}};

const OnRequest automate{[](Lord& lord, const request::War_ReqAutoBattle& request) {
    RealmView& world = lord;
    auto& battle = world.FindOrThrow<row::warcitygatebattle>({.cityId = request.cityId});
    auto& choice =
        FindOrAdd<record::warcityIsAuto>(world, {.battleId = battle.id(), .joinPlayerId = lord.playerId()});
    choice.Set({.isAuto = 1 - choice.isAuto()});
}};

const OnRequest joinLine{[](Lord& lord, const request::War_ReqInBattleList& request) {
    auto& army =
        lord.FindOrThrow<record::wararmy>({.dataId = request.wararmyId, .armyPlayerId = lord.playerId()});
    Require(lord.FindOne<row::warcitygatebattle>({.cityId = army.cityId()}), "当前没有战斗");
    Require(army.gateColdTime() <= lord.Now(), "冷却中");
    army.Set({.isInQueue = 1});
}};

// Lets the lord's team fight the next guards at once. The gate is damaged later, when
// everybody has seen the fight.
const OnRequest assassinate{[](Lord& lord, const request::War_Assasin& request) {
    auto* assassin =
        lord.FindOne<row::warbattleteam>({.armyPlayerId = lord.playerId(), .teamId = request.teamId});
    row::warcitygatebattle* gate =
        assassin ? lord.FindOne<row::warcitygatebattle>({.cityId = assassin->cityId()}) : nullptr;
    row::warbattleteam* guard =
        gate ? lord.FindOne<row::warbattleteam>({.cityId = gate->cityId(), .armyPlayerId = 0, .isDefence = 1})
             : nullptr;
    Require(guard, "已不在城门战，不能进行刺杀");
    Require(gate->atkDataId() == 0, "有部队正在刺杀");
    RequireRested(lord.FindOrThrow<record::team>({.dataId = assassin->teamId()}));
    auto& joiner = Joiner(lord);
    const int64_t today = lord.IsToday(joiner.assasinRefreshTime()) ? joiner.assasinAmt() : 0;
    Require(today < War().GetWarCityCofig().assasintimes(), "今日刺杀次数已用完");
    joiner.Set({.assasinAmt = today + 1, .assasinRefreshTime = lord.Now()});
    const std::string record = MakeFightRecord(lord, *assassin, *guard);
    lord.Add<row::warcityfight>({.battleId = gate->id(),
                                 .attacker = assassin->id(),
                                 .defender = guard->id(),
                                 .startTime = lord.Now(),
                                 .record = record});
    gate->Set(
        {.atkDataId = assassin->id(), .atkEndTime = lord.Now() + LogicGlobalDef.Int("War_WarCityGateTime")});
    CountDeed(lord, "assassination", 1, gate->cityId());
    return reply::War_Assasin{.unused = 0, .record = {record}};
}};

const RowTimer assassinated{&row::warcitygatebattle::atkEndTime,
                            [](RealmView& season, row::warcitygatebattle& gate) {
    auto* fight = season.FindOne<row::warcityfight>({.battleId = gate.id()});
    gate.Set({.atkDataId = 0, .atkEndTime = 0});
    if (!fight) return;
    auto *assassin = season.Find<row::warbattleteam>(fight->attacker()),
         *guard = season.Find<row::warbattleteam>(fight->defender());
    const std::string record = fight->record();
    season.Delete(*fight);
    if (!assassin || !guard) return;  // the lord has left the war
    const bool won = HasAttackerWon(*SimulateRecordedFight(record));
    auto& city = season.FindOrThrow<record::warcity>({.cityId = gate.cityId()});
    if (won)
        city.Set({.durable = std::max<int64_t>(0, city.durable() - War().GetWarCityCofig().reducedurable())});
    for (Lord* lord : LordsWatchingBattle(season, gate.cityId()))
        lord->Send(push::War_PushBattleResult{.unused = 0,
                                              .battleTeamId = assassin->id(),
                                              .result = won ? 1 : 2,
                                              .devote = won ? LogicGlobalDef.Int("War_BattleWinDevote") : 0});
    // Last, since it deletes the rows of a beaten team.
    SettleFight(season, gate.id(), *assassin, *guard, record);
}};

// Shows the running fight again from its beginning.
void ShowFight(Lord& lord) {
    const auto fights = lord.All<row::warcitybattle>();
    const auto watched = std::ranges::find_if(
        fights, [&](const row::warcitybattle* battle) { return lord.Watches("battle", battle->cityId()); });
    Require(watched != fights.end() && lord.FindOne<row::warcityfight>({.battleId = (*watched)->id()}),
            "当前没有战斗");
    SendRunningFight(lord, (*watched)->cityId());
}
const OnRequest watch{[](Lord& lord, const request::War_CityBattleWatchCombat& request) {
    if (request.begins) ShowFight(lord);
}};
const OnRequest watchLesson{[](Lord& lord, const request::War_Guide_CityBattleWatchCombat& request) {
    if (request.begins) ShowFight(lord);
}};

}  // namespace
}  // namespace dev
