// Requests about battles of the war.
#include "row/own.h"
#include "devserver/features/armylife.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "native/tags/war.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

void SendRunningFight(Lord& lord, int64_t city) {
    const Row *battle = lord.FindOne("warcitybattle", {{"cityId", city}}),
              *fight = battle ? lord.FindOne("warcityfight", {{"battleId", battle->id()}}) : nullptr;
    if (fight)
        SendFight(lord, battle->id(), city, fight->Int("attacker"), fight->Int("defender"),
                  fight->Int("startTime"), fight->Text("record"));
}

// Begins to show a battle. Its rows are sent again, since the client deletes them before it watches a battle.
void ShowBattle(Lord& lord, const TqrNetMsg& request) {
    const int64_t city = request.ReadLLong();
    lord.Watch("battle", city);
    for (const char* tag : {"warcitybattle", "warcitygatebattle", "warbattleteam"})
        lord.SendToClient(lord.All(tag, {{"cityId", city}}));
    for (const Row* team : lord.All("warbattleteam", {{"cityId", city}}))
        lord.SendToClient(lord.All("warbattleteamsoldier", {{"teamId", team->id()}}));
    SendRunningFight(lord, city);
    lord.Reply(request, "");
}
const OnMessage enterBattle{MSG_TAG::War_CityBattleEnter, ShowBattle};
const OnMessage enterLesson{MSG_TAG::War_Guide_CityBattleEnter, ShowBattle};
const OnMessage leaveBattle{MSG_TAG::War_CityBattleLeave, [](Lord& lord, const TqrNetMsg& request) {
    lord.Watch("battle", 0);
    lord.Reply(request, "");
}};

const OnMessage seeScreen{MSG_TAG::War_SeeScreen, [](Lord& lord, const TqrNetMsg& request) {
    const int64_t screen = request.ReadLLong(), known = request.ReadLLong();
    TqrNetMsg push(MSG_TAG::War_SeeScreen);
    lord.Send(push.Write(screen).Write(known + 1));
}};

const OnMessage automate{MSG_TAG::War_ReqAutoBattle, [](Lord& lord, const TqrNetMsg& request) {
    RealmView& world = lord;
    request.ReadLLong();  // the player's id, known from the login
    Row& battle = world.FindOrThrow("warcitygatebattle", {{"cityId", request.ReadLLong()}});
    const Fields own{{"battleId", battle.id()}, {"joinPlayerId", lord.playerId()}};
    Row& choice = FindOrAdd(world, "warcityIsAuto", own);
    choice.Set("isAuto", 1 - choice.Int("isAuto"));
    lord.Reply(request, "");
}};

const OnMessage joinLine{MSG_TAG::War_ReqInBattleList, [](Lord& lord, const TqrNetMsg& request) {
    request.ReadLLong();
    request.ReadLLong();
    auto& army =
        lord.FindOrThrow<record::wararmy>({.dataId = request.ReadLLong(), .armyPlayerId = lord.playerId()});
    Require(lord.FindOne("warcitygatebattle", {{"cityId", army.cityId()}}), "当前没有战斗");
    Require(army.gateColdTime() <= lord.Now(), "冷却中");
    army.Set({.isInQueue = 1});
    lord.Reply(request, "");
}};

// Lets the lord's team fight the next guards at once. The gate is damaged later, when
// everybody has seen the fight.
const OnMessage assassinate{MSG_TAG::War_Assasin, [](Lord& lord, const TqrNetMsg& request) {
    request.ReadLLong();
    Row* assassin =
        lord.FindOne("warbattleteam", {{"armyPlayerId", lord.playerId()}, {"teamId", request.ReadLLong()}});
    Row* gate = assassin ? lord.FindOne("warcitygatebattle", {{"cityId", assassin->Int("cityId")}}) : nullptr;
    Row* guard = gate ? lord.FindOne("warbattleteam",
                                     {{"cityId", gate->Int("cityId")}, {"isDefence", 1}, {"armyPlayerId", 0}})
                      : nullptr;
    Require(guard, "已不在城门战，不能进行刺杀");
    Require(gate->Int("atkDataId") == 0, "有部队正在刺杀");
    RequireRested(lord.FindOrThrow("team", {{"dataId", assassin->Int("teamId")}}));
    Row& joiner = Joiner(lord);
    const int64_t today = lord.IsToday(joiner.Int("assasinRefreshTime")) ? joiner.Int("assasinAmt") : 0;
    Require(today < War().GetWarCityCofig().Int("assasintimes"), "今日刺杀次数已用完");
    joiner.Set("assasinAmt", today + 1);
    joiner.Set("assasinRefreshTime", lord.Now());
    const std::string record = MakeFightRecord(lord, *assassin, *guard);
    lord.Add("warcityfight", {{"battleId", gate->id()},
                              {"attacker", assassin->id()},
                              {"defender", guard->id()},
                              {"startTime", lord.Now()},
                              {"record", record}});
    gate->Set("atkDataId", assassin->id());
    gate->Set("atkEndTime", lord.Now() + LogicGlobalDef.Int("War_WarCityGateTime"));
    CountDeed(lord, "assassination", 1, gate->Int("cityId"));
    lord.Reply(request, "", 0, 1, record);
}};

const RowTimer assassinated{"warcitygatebattle", "atkEndTime", [](RealmView& season, Row& gate) {
    Row* fight = season.FindOne("warcityfight", {{"battleId", gate.id()}});
    gate.Set("atkEndTime", 0);
    gate.Set("atkDataId", 0);
    if (!fight) return;
    Row *assassin = season.Find("warbattleteam", fight->Int("attacker")),
        *guard = season.Find("warbattleteam", fight->Int("defender"));
    const std::string record = fight->Text("record");
    season.Delete(*fight);
    if (!assassin || !guard) return;  // the lord has left the war
    const int64_t id = assassin->id();
    const bool won = HasAttackerWon(*SimulateRecordedFight(record));
    auto& city = season.FindOrThrow<record::warcity>({.cityId = gate.Int("cityId")});
    if (won)
        city.Set(
            {.durable = std::max<int64_t>(0, city.durable() - War().GetWarCityCofig().Int("reducedurable"))});
    TqrNetMsg push(MSG_TAG::War_PushBattleResult);
    push.Write(0).Write(id).Write(won ? 1 : 2).Write(won ? LogicGlobalDef.Int("War_BattleWinDevote") : 0);
    for (Lord* lord : LordsWatchingBattle(season, gate.Int("cityId"))) lord->Send(push);
    // Last, since it deletes the rows of a beaten team.
    SettleFight(season, gate.id(), *assassin, *guard, record);
}};

// The request contains 1 if the running fight is to be shown again from its beginning, and 0 if
// the player has seen enough.
void Watch(Lord& lord, const TqrNetMsg& request) {
    if (request.ReadLLong() == 1) {
        const auto fights = lord.All("warcitybattle");
        const auto watched = std::ranges::find_if(
            fights, [&](const Row* battle) { return lord.Watches("battle", battle->Int("cityId")); });
        Require(watched != fights.end() && lord.FindOne("warcityfight", {{"battleId", (*watched)->id()}}),
                "当前没有战斗");
        SendRunningFight(lord, (*watched)->Int("cityId"));
    }
    lord.Reply(request, "");
}
const OnMessage watch{MSG_TAG::War_CityBattleWatchCombat, Watch};
const OnMessage watchLesson{MSG_TAG::War_Guide_CityBattleWatchCombat, Watch};

}  // namespace
}  // namespace dev
