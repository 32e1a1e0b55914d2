// The teams of battles at war cities and the server's records of their fights.
#include "rules/army/battlefields.h"
#include "devserver/features/citybattle.h"
#include "native/msgtag.h"
#include "rules/army/combatteammgr.h"
#include "rules/social/mailexparam.h"
#include "rules/tables/serialize.h"

namespace dev {
namespace {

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

}  // namespace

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

Outcome Decide(const std::string& record) {
    const FieldPtr field = Battles().BuildFieldFromCamera(ReadMailExParam(record));
    field->m_bAnimate = false;
    field->PrepareCombat();
    field->StartCombat(false);
    return {field->m_nResult == battle::RESULT::WIN,
            field->m_nCombatUseTime / 1000 + field->m_fCombatUseTime};
}

void PushFight(Lord& lord, int64_t battle, int64_t cityId, Row& attacker, Row& defender,
               const std::string& record) {
    TqrNetMsg push(MSG_TAG::War_PushWatchCombat);
    lord.Send(push.Write(battle)
                     .Write(cityId)
                     .Write(attacker.id())
                     .Write(defender.id())
                     .Write(lord.Now())
                     .Write(1)
                     .Write(record));
}

void ResendBattle(Lord& lord, int64_t cityId) {
    for (const char* tag : {"warcitybattle", "warcitygatebattle", "warbattleteam"})
        lord.listener->Show(lord.All(tag, {{"cityId", cityId}}));
    for (Row* team : lord.All("warbattleteam", {{"cityId", cityId}}))
        lord.listener->Show(lord.All("warbattleteamsoldier", {{"teamId", team->id()}}));
}

}  // namespace dev
