#include "rules/army/combatteammgr.h"

#include "base/log.h"
#include "config/fights.h"
#include "config/heroes.h"
#include "config/lands.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamparts.h"
#include "rules/hero/heromanager.h"

namespace {

const ManagerClass<CombatTeamMgr> combatTeamMgr{"combatteam.combatteammgr"};

script::Table BuildSkillList(const ConfigTable<config::guardskill>& list) {
    SkillList skills;
    for (int i = 1; i <= list.Length(); ++i) skills.Add(list.Sub(i).tmplId(), list.Sub(i).level(1), i);
    return skills.Unsorted();
}

script::Table BuildHeroInfo(const config::guardhero& row, const script::Table& extra) {
    const int star = static_cast<int>(row.star()), level = static_cast<int>(row.level(1));
    const int64_t id = row.tmplId();
    const config::hero tmpl = Heroes().GetHeroTemplate(id);
    if (!tmpl) {
        printMismatch("combat team: there is no hero %d", id);
        return {};
    }
    AttributeMap attributes = Heroes().GetHeroAttrs(0, id, star, level, false);
    if (row.Has("soldiers")) attributes["soldiers"] = row.soldiers();
    for (const script::Entry& entry : extra.Entries()) attributes[entry.key.Text()] += entry.value.Number();
    return script::Table::New({{"template", tmpl},
                               {"star", star},
                               {"level", level},
                               {"attributes", attributes},
                               {"skills", BuildSkillList(row.skills())}});
}

}  // namespace

config::guardteam CombatTeamMgr::GetTeamTemplate(int64_t id) { return Config<config::guardteam>(id); }
config::guards CombatTeamMgr::GetMonsterTemplate(int64_t id) { return Config<config::guards>(id); }

script::Table CombatTeamMgr::GetTeamInfoByTmpl(const script::Value& idOrTemplate) {
    const config::guardteam row = idOrTemplate.type() == script::Type::Number
                                      ? GetTeamTemplate(idOrTemplate.Int())
                                      : idOrTemplate.AsTable();
    const ConfigTable<config::guardstack> stacks = row.soldiers();
    const ConfigTable<config::siegeengine> weapons = row.weapons();
    if (stacks.Length() == 0) return {};
    script::Table soldiers = script::Table::New(), siege = script::Table::New();
    for (int i = 1; i <= stacks.Length(); ++i) {
        const config::guardstack stack = stacks.Sub(i);
        const int64_t place = stack.initpos();
        soldiers.Append(BuildSoldierEntry({.tmplId = stack.tmplId(),
                                           .star = stack.star(),
                                           .level = stack.level(1),
                                           .count = stack.count(),
                                           .sort = place,
                                           .initpos = place}));
    }
    for (int i = 1; i <= weapons.Length(); ++i) {
        const config::siegeengine weapon = weapons.Sub(i);
        siege.Append(script::Table::New({{"level", weapon.level(1)},
                                         {"resid", weapon.resid()},
                                         {"pos", i},
                                         {"skills", BuildSkillList(weapon.skills())}}));
    }
    if (soldiers.Length() == 0) return {};
    script::Table info = script::Table::New({{"name", row.name()}, {"isTmpl", true}, {"soldiers", soldiers}});
    if (const config::guardhero hero = row.hero()) info.Set("heroInfo", BuildHeroInfo(hero, row.exAttrs()));
    if (siege.Length()) info.Set("weapons", siege);
    info.Set("fightPower", Soldiers().GetTeamInfoFightPower(info));
    return info;
}

std::vector<script::Table> CombatTeamMgr::GetTeamInfoListByMonster(int64_t monsterId) {
    const config::guards monster = GetMonsterTemplate(monsterId);
    std::vector<script::Table> teams;
    for (const int64_t team : {monster.team1(), monster.team2(), monster.team3()})
        if (team > 0) teams.push_back(GetTeamInfoByTmpl(team));
    return teams;
}

script::Table HeroCardOf(const script::Table& teamInfo) {
    const script::Table hero = teamInfo.Sub("heroInfo");
    return script::Table::New(
        {{"tmplId", hero.Sub("template")["tmplid"]}, {"level", hero["level"]}, {"star", hero["star"]}});
}

void FillAllStacks(script::Table team) {
    const script::Table soldiers = team.Sub("soldiers");
    const double strength = team.Sub("heroInfo").Sub("attributes").Number("soldiers");
    for (int i = 1; i <= soldiers.Length(); ++i) soldiers.Sub(i).Set("count", strength);
    team.Set("fightPower", Soldiers().GetTeamInfoFightPower(team));
}

const script::Methods* CombatTeamMgr::ScriptMethods() const {
    static const script::Methods methods{
        {"GetTeamInfoByData", script::Method<&CombatTeamMgr::GetTeamInfoByData>},
        {"GetTeamInfoListByDsarmy", script::Method<&CombatTeamMgr::GetTeamInfoListByDsarmy>},
        {"GetTeamInfoListByWarcastellan", script::Method<&CombatTeamMgr::GetTeamInfoListByWarcastellan>},
        {"CreateTestTeam", script::Method<&CombatTeamMgr::CreateTestTeam>},
        {"GetTeamInfoByTmpl", script::Method<&CombatTeamMgr::GetTeamInfoByTmpl>},
        {"GetTeamTemplate", script::Method<&CombatTeamMgr::GetTeamTemplate>},
        {"GetMonsterTemplate", script::Method<&CombatTeamMgr::GetMonsterTemplate>}};
    return &methods;
}
