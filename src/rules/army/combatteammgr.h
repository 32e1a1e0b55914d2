// Builds descriptions of teams (TeamInfo) from the player's records, from templates and from the records of
// other players.
//
// A TeamInfo is a table: {teamId, playerId, name, isTmpl, fightPower, heroInfo = {template, star, level,
// attributes, skills = {{template, level, pos}}}, soldiers = {{info = {template, star, level, isMonster,
// attributes, skills}, count, sort, initpos}}, weapons, heroBuffs, soldierBuffs}. Its templates are tables.
#pragma once
#include "config/names/fights.h"
#include "config/names/lands.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class CombatTeamMgr final : public ManagerBase {
  public:
    // Returns null if the team doesn't exist or has no soldiers. With `includeEmpty`, stacks of 0 soldiers
    // count too.
    script::Table GetTeamInfoByData(int64_t teamId, bool includeEmpty = false);

    // The teams of an army that another player has posted.
    std::vector<script::Table> GetTeamInfoListByDsarmy(int64_t armyId);
    // The teams that defend the seat of a city's castellan.
    std::vector<script::Table> GetTeamInfoListByWarcastellan(int64_t cityId);

    // Teams of the monsters that guard a place.
    std::vector<script::Table> GetTeamInfoListByMonster(int64_t monsterId);

    // Builds a team from a template in "config/combatteam/", given by its id, or from a table in the same
    // format. Returns null if the team has no soldiers.
    script::Table GetTeamInfoByTmpl(const script::Value& idOrTemplate);
    script::Table CreateTestTeam(const script::Table& description) { return GetTeamInfoByTmpl(description); }

    config::guardteam GetTeamTemplate(int64_t id);
    config::guards GetMonsterTemplate(int64_t id);

    const script::Methods* ScriptMethods() const override;
};

script::Table HeroCardOf(const script::Table& teamInfo);  // {tmplId, level, star}, the format of hero cards
void FillAllStacks(script::Table team);  // sets every stack to the maximum that the hero can lead

inline CombatTeamMgr& CombatTeams() { return GetManager<CombatTeamMgr>(); }
