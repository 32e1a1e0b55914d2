#include "devserver/features/citybattle.h"

#include <algorithm>

#include "app/controls/common/serialize.h"
#include "app/controls/message/msgtag.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/combatteam/combatteammgr.h"
#include "app/models/mail/mailexparam.h"
#include "devserver/economy.h"

namespace dev {

namespace {

constexpr int64_t fighting = -1;  // `status` of an army
constexpr double gathering = 3, stoneSeconds = 6, serverLead = 5;
constexpr int64_t stone = 250, places = 6;

void Step(Session& session, int64_t cityId);

// Ids stand in place of templates.
script::Table Described(World& world, Row& team) {
    script::Table stacks = script::Table::New();
    for (Row* stack : world.All("warbattleteamsoldier", {{"teamId", team.id()}}))
        if (const int64_t alive = stack->Int("amount") - stack->Int("deadAmt"); alive > 0)
            stacks.Append(script::Table::New({{"tmplId", stack->Int("tmplId")},
                                              {"count", alive},
                                              {"level", 5},
                                              {"star", 1},
                                              {"initpos", stack->Int("pos")}}));
    const script::Table hero = script::Table::New({{"tmplId", team.Int("heroTmplId")},
                                                   {"level", team.Int("heroLevel")},
                                                   {"star", team.Int("heroStar")},
                                                   {"soldiers", 300},
                                                   {"skills", script::Table::New()}});
    script::Table info =
        CombatTeams().GetTeamInfoByTmpl(script::Table::New({{"name", team.Text("name")},
                                                            {"weapons", script::Table::New()},
                                                            {"hero", hero},
                                                            {"soldiers", stacks}}));
    info.Sub("heroInfo").Set("template", team.Int("heroTmplId"));
    for (int i = 1; i <= info.Sub("soldiers").Length(); ++i) {
        script::Table kind = info.Sub("soldiers").Sub(i).Sub("info");
        kind.Set("template", stacks.Sub(i).Int("tmplId"));
        for (int k = 1; k <= kind.Sub("skills").Length(); ++k) {
            script::Table skill = kind.Sub("skills").Sub(k);
            skill.Set("template", skill.Sub("template").Int("id"));
        }
    }
    return info;
}

std::vector<Row*> Line(World& world, int64_t cityId, bool defends) {
    return world.All("warbattleteam", {{"cityId", cityId}, {"isDefence", defends ? 1 : 0}});
}

void Dismiss(World& world, Row& team) {
    if (Row* army = world.One("wararmy",
                              {{"armyPlayerId", team.Int("armyPlayerId")}, {"teamId", team.Int("teamId")}}))
        army->Set("status", 0);
    for (Row* stack : world.All("warbattleteamsoldier", {{"teamId", team.id()}})) world.Delete(*stack);
    world.Delete(team);
}

void End(Session& session, Row& battle, bool cityFell) {
    World& world = session.world();
    Row& city = world.Must("warcity", {{"cityId", battle.Int("cityId")}});
    const std::vector<Row*> attackers = Line(world, battle.Int("cityId"), false);
    if (cityFell && !attackers.empty()) city.Set("countryId", attackers.front()->Int("countryId"));
    city.Set("attackCountry", 0);
    city.Set("status", 0);
    for (bool defends : {false, true})
        for (Row* team : Line(world, battle.Int("cityId"), defends)) Dismiss(world, *team);
    world.Delete(battle);
    session.Sync();
}

void Fought(Session& session, int64_t cityId, int64_t attackerId, int64_t defenderId, bool won) {
    World& world = session.world();
    Row *attacker = world.Find("warbattleteam", attackerId),
        *defender = world.Find("warbattleteam", defenderId);
    if (!attacker || !defender) return Step(session, cityId);
    Row &winner = won ? *attacker : *defender, &loser = won ? *defender : *attacker;
    if (winner.Int("armyPlayerId") == session.playerId()) {
        TqrNetMsg push(MSG_TAG::War_BattleTeamDrop);
        session.Send(
            push.Write(winner.id()).Write(1).Write(1).Write(DROP_TYPE::Currency).Write(13).Write(60));
        Give(session, {{DROP_TYPE::Currency, 13, 60}});
        if (Row* devotion = world.One("battledevote", {{"warPlayerId", session.playerId()}}))
            devotion->Add("devote", 20);
    }
    for (Row* stack : world.All("warbattleteamsoldier", {{"teamId", winner.id()}}))
        stack->Add("deadAmt", (stack->Int("amount") - stack->Int("deadAmt")) / 4);
    Dismiss(world, loser);
    Step(session, cityId);
}

void Step(Session& session, int64_t cityId) {
    World& world = session.world();
    Row* battle = world.One("warcitybattle", {{"cityId", cityId}});
    if (!battle) return;
    LineUp(world, *battle);
    const int64_t attacker = battle->Int("atkQueue1"), defender = battle->Int("defQueue1");
    if (!attacker || (!defender && battle->Int("durable") <= 0)) return End(session, *battle, attacker > 0);
    session.Sync();
    if (!defender) {
        return session.After(stoneSeconds, [&session, cityId] {
            World& later = session.world();
            Row* now = later.One("warcitybattle", {{"cityId", cityId}});
            if (!now) return;
            now->Set("durable", std::max<int64_t>(0, now->Int("durable") - stone));
            later.Must("warcity", {{"cityId", cityId}}).Set("durable", now->Int("durable"));
            Step(session, cityId);
        });
    }
    Row &first = *world.Find("warbattleteam", attacker), &second = *world.Find("warbattleteam", defender);
    const std::string record = FightRecord(world, first, second);
    const FieldPtr field = Combats().BuildFieldFromCamera(ReadMailExParam(record));
    field->m_bAnimate = false;
    field->PrepareCombat();
    field->StartCombat(false);
    PushFight(session, battle->id(), cityId, first, second, record);
    const double seconds = field->m_nCombatUseTime / 1000 + field->m_fCombatUseTime;
    session.After(serverLead + std::min(60.0, seconds),
                  [&session, cityId, attacker, defender, won = field->m_nResult == battle::RESULT::WIN] {
                      Fought(session, cityId, attacker, defender, won);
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

// Battles go on after the login.
const OnLogin resume{[](Session& session) {
    for (Row* battle : session.world().All("warcitybattle"))
        session.After(gathering, [&session, city = battle->Int("cityId")] { Step(session, city); });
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

Row& AddBattleTeam(World& world, const BattleTeam& team) {
    Row& row = world.Add("warbattleteam", {{"cityId", team.cityId},
                                           {"countryId", team.country},
                                           {"armyPlayerId", team.player},
                                           {"teamId", team.team},
                                           {"heroTmplId", team.hero},
                                           {"heroLevel", team.heroLevel},
                                           {"heroStar", 1},
                                           {"level", 10},
                                           {"isDefence", team.defends ? 1 : 0},
                                           {"name", team.name}});
    int64_t place = 0;
    for (const auto& [type, amount] : team.soldiers)
        world.Add("warbattleteamsoldier", {{"teamId", row.id()},
                                           {"pos", ++place},
                                           {"tmplId", type},
                                           {"level", 5},
                                           {"star", 1},
                                           {"amount", amount}});
    return row;
}

std::string FightRecord(World& world, Row& attacker, Row& defender) {
    return Serialize.serialize(
        script::Table::New({{"fieldId", 1},
                            {"source", 1},
                            {"maxTime", 60},
                            {"seed", attacker.id() * 31 + defender.id()},
                            {"atkTeam", script::Table::List({Described(world, attacker)})},
                            {"defTeam", script::Table::List({Described(world, defender)})}}));
}

void PushFight(Session& session, int64_t battle, int64_t cityId, Row& attacker, Row& defender,
               const std::string& record) {
    TqrNetMsg push(MSG_TAG::War_PushWatchCombat);
    session.Send(push.Write(battle)
                     .Write(cityId)
                     .Write(attacker.id())
                     .Write(defender.id())
                     .Write(session.Now())
                     .Write(1)
                     .Write(record));
}

void JoinBattle(Session& session, Row& army) {
    World& world = session.world();
    const int64_t cityId = army.Int("cityId"), player = session.playerId();
    Row& city = world.Must("warcity", {{"cityId", cityId}});
    const int64_t country = world.Must("warjoiner", {{"warPlayerId", player}}).Int("countryId");
    Row* battle = world.One("warcitybattle", {{"cityId", cityId}});
    if (!battle) {
        AddGarrison(world, city);
        battle = &world.Add("warcitybattle", {{"cityId", cityId},
                                              {"durable", city.Int("durable")},
                                              {"maxDurable", std::max<int64_t>(1, city.Int("durable"))},
                                              {"attackCountry", int64_t{1} << (country - 1)}});
        world.Add("battledevote", {{"battleId", battle->id()}, {"warPlayerId", player}});
        city.Set("attackCountry", country);
        city.Set("status", 1);
        session.After(gathering, [&session, cityId] { Step(session, cityId); });
    }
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
    LineUp(world, *battle);
}

void ResendBattle(World& world, int64_t cityId) {
    for (const char* tag : {"warcitybattle", "warcitygatebattle", "warbattleteam"})
        for (Row* row : world.All(tag, {{"cityId", cityId}})) world.Resend(*row);
    for (Row* team : world.All("warbattleteam", {{"cityId", cityId}}))
        for (Row* stack : world.All("warbattleteamsoldier", {{"teamId", team->id()}})) world.Resend(*stack);
}

}  // namespace dev
