#include "devserver/features/citybattle.h"

#include <algorithm>

#include "devserver/economy.h"
#include "native/msgtag.h"

namespace dev {

namespace {

constexpr int64_t fighting = -1;  // `status` of an army
constexpr double gathering = 3, stoneSeconds = 6, serverLead = 5;
constexpr int64_t stone = 250, places = 6;

void Step(Lord& lord, int64_t cityId);

std::vector<Row*> Line(World& world, int64_t cityId, bool defends) {
    return world.All("warbattleteam", {{"cityId", cityId}, {"isDefence", defends ? 1 : 0}});
}

void Dismiss(World& world, Row& team) {
    for (const char* tag : {"wararmy", "warguidearmy"})
        if (Row* army =
                world.One(tag, {{"armyPlayerId", team.Int("armyPlayerId")}, {"teamId", team.Int("teamId")}}))
            army->Set("status", 0);
    for (Row* stack : world.All("warbattleteamsoldier", {{"teamId", team.id()}})) world.Delete(*stack);
    world.Delete(team);
}

void End(Lord& lord, Row& battle, bool cityFell) {
    World& world = lord;
    Row& city = world.Must("warcity", {{"cityId", battle.Int("cityId")}});
    const std::vector<Row*> attackers = Line(world, battle.Int("cityId"), false);
    if (cityFell && !attackers.empty()) city.Set("countryId", attackers.front()->Int("countryId"));
    city.Set("attackCountry", 0);
    city.Set("status", 0);
    for (bool defends : {false, true})
        for (Row* team : Line(world, battle.Int("cityId"), defends)) Dismiss(world, *team);
    world.Delete(battle);
    lord.Sync();
}

void Fought(Lord& lord, int64_t cityId, int64_t attackerId, int64_t defenderId, bool won) {
    World& world = lord;
    Row *attacker = world.Find("warbattleteam", attackerId),
        *defender = world.Find("warbattleteam", defenderId);
    if (!attacker || !defender) return Step(lord, cityId);
    Row &winner = won ? *attacker : *defender, &loser = won ? *defender : *attacker;
    if (winner.Int("armyPlayerId") == lord.playerId()) {
        TqrNetMsg push(MSG_TAG::War_BattleTeamDrop);
        lord.Send(
            push.Write(winner.id()).Write(1).Write(1).Write(DROP_TYPE::Currency).Write(13).Write(60));
        Give(lord, {{DROP_TYPE::Currency, 13, 60}});
        if (Row* devotion = world.One("battledevote", {{"warPlayerId", lord.playerId()}}))
            devotion->Add("devote", 20);
    }
    for (Row* stack : world.All("warbattleteamsoldier", {{"teamId", winner.id()}}))
        stack->Add("deadAmt", (stack->Int("amount") - stack->Int("deadAmt")) / 4);
    Dismiss(world, loser);
    Step(lord, cityId);
}

void Step(Lord& lord, int64_t cityId) {
    World& world = lord;
    Row* battle = world.One("warcitybattle", {{"cityId", cityId}});
    if (!battle) return;
    LineUp(world, *battle);
    const int64_t attacker = battle->Int("atkQueue1"), defender = battle->Int("defQueue1");
    if (!attacker || (!defender && battle->Int("durable") <= 0)) return End(lord, *battle, attacker > 0);
    lord.Sync();
    if (!defender) {
        return lord.After(stoneSeconds, [&lord, cityId] {
            World& later = lord;
            Row* now = later.One("warcitybattle", {{"cityId", cityId}});
            if (!now) return;
            now->Set("durable", std::max<int64_t>(0, now->Int("durable") - stone));
            later.Must("warcity", {{"cityId", cityId}}).Set("durable", now->Int("durable"));
            Step(lord, cityId);
        });
    }
    Row &first = *world.Find("warbattleteam", attacker), &second = *world.Find("warbattleteam", defender);
    const std::string record = FightRecord(world, first, second);
    const Outcome outcome = Decide(record);
    PushFight(lord, battle->id(), cityId, first, second, record);
    lord.After(serverLead + outcome.seconds, [&lord, cityId, attacker, defender, won = outcome.won] {
        Fought(lord, cityId, attacker, defender, won);
    });
}

void AddGarrison(World& world, Row& city) {
    constexpr int64_t most = 3;
    for (int64_t i = 0; i < most; ++i)
        AddBattleTeam(world, {.cityId = city.Int("cityId"),
                              .country = city.Int("countryId"),
                              .heroLevel = 3,
                              .defends = true,
                              .name = "守军",
                              .soldiers = {{1101, 40}, {1201, 30}}});
}

void BeginInside(Lord& lord, Row& city) {
    World& world = lord;
    const int64_t cityId = city.Int("cityId"), durable = city.Int("durable");
    Row& battle =
        world.Add("warcitybattle", {{"cityId", cityId},
                                    {"durable", durable},
                                    {"maxDurable", std::max<int64_t>(1, durable)},
                                    {"attackCountry", int64_t{1} << (city.Int("attackCountry") - 1)}});
    world.Add("battledevote", {{"battleId", battle.id()}, {"warPlayerId", lord.playerId()}});
    lord.After(gathering, [&lord, cityId] { Step(lord, cityId); });
}

// Who waits before the gate wears it down; then the fight goes on inside.
void Besiege(Lord& lord, int64_t cityId) {
    World& world = lord;
    Row* gate = world.One("warcitygatebattle", {{"cityId", cityId}});
    if (!gate) return;
    Row& city = world.Must("warcity", {{"cityId", cityId}});
    int64_t place = 0;
    for (Row* team : Line(world, cityId, false)) team->Set("showPos", ++place);
    gate->Set("attackAmt", place);
    gate->Set("posamount", place);
    city.Set("durable", std::max<int64_t>(0, city.Int("durable") - stone * place));
    if (city.Int("durable") == 0) {
        world.Delete(*gate);
        BeginInside(lord, city);
    } else {
        lord.After(stoneSeconds, [&lord, cityId] { Besiege(lord, cityId); });
    }
    lord.Sync();
}

// Walled cities with even numbers are attacked at their gate first.
void Begin(Lord& lord, Row& city, int64_t country) {
    const int64_t cityId = city.Int("cityId");
    AddGarrison(lord, city);
    city.Set("attackCountry", country);
    city.Set("status", 1);
    if (city.Int("durable") <= 0 || cityId % 2) return BeginInside(lord, city);
    lord.Add("warcitygatebattle", {{"cityId", cityId}});
    lord.After(gathering, [&lord, cityId] { Besiege(lord, cityId); });
}

// Battles go on after the login.
const OnLogin resume{[](Lord& lord) {
    for (Row* battle : lord.All("warcitybattle"))
        lord.After(gathering, [&lord, city = battle->Int("cityId")] { Step(lord, city); });
    for (Row* gate : lord.All("warcitygatebattle"))
        lord.After(gathering, [&lord, city = gate->Int("cityId")] { Besiege(lord, city); });
}};

}  // namespace

void LineUp(World& world, Row& battle) {
    for (bool defends : {false, true}) {
        const std::vector<Row*> line = Line(world, battle.Int("cityId"), defends);
        for (int64_t place = 1; place <= places; ++place)
            battle.Set(
                (defends ? "defQueue" : "atkQueue") + std::to_string(place),
                static_cast<size_t>(place) <= line.size() ? line[static_cast<size_t>(place) - 1]->id() : 0);
        int64_t place = 0;
        for (Row* team : line) team->Set("battlePos", ++place <= places ? place : 0);
        battle.Set(defends ? "defenceAmt" : "attackAmt", static_cast<int64_t>(line.size()));
    }
}

void JoinBattle(Lord& lord, Row& army) {
    World& world = lord;
    const int64_t cityId = army.Int("cityId"), player = lord.playerId();
    Row& city = world.Must("warcity", {{"cityId", cityId}});
    const int64_t country = world.Must("warjoiner", {{"warPlayerId", player}}).Int("countryId");
    const Fields here{{"cityId", cityId}};
    if (!world.One("warcitybattle", here) && !world.One("warcitygatebattle", here))
        Begin(lord, city, country);
    army.Set("status", fighting);
    BattleTeam team{.cityId = cityId,
                    .country = country,
                    .player = player,
                    .team = army.Int("teamId"),
                    .hero = army.Int("heroTmplId"),
                    .heroLevel = 10,
                    .defends = country == city.Int("countryId"),
                    .name = world.Must("player").Text("name"),
                    .soldiers = {}};
    for (Row* stack : world.All("teamsoldier", {{"teamId", army.Int("teamId")}}))
        team.soldiers.emplace_back(stack->Int("tmplId"), stack->Int("amount"));
    AddBattleTeam(world, team);
    if (Row* battle = world.One("warcitybattle", here)) LineUp(world, *battle);
}

}  // namespace dev
