// Descriptions of teams (TeamInfo) from the player's records, from templates and from records of others.
//
// A TeamInfo is a table: {teamId, playerId, name, isTmpl, fightPower, heroInfo = {template, star, level,
// attributes, skills = {{template, level, pos}}}, soldiers = {{info = {template, star, level, isMonster,
// attributes, skills}, count, sort, initpos}}, weapons, heroBuffs, soldierBuffs}, with templates as tables.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/config.h"

// What client and server compare before they fight the same battle, beside a hero's.
inline constexpr const char* soldierAttributes[] = {"attack", "defence", "speed", "hp", "dmgMin", "dmgMax"};

class CombatTeamMgr final : public ManagerBase {
  public:
    // Nothing when the team doesn't exist or no slot is filled; empty slots count only when asked for.
    script::Table GetTeamInfoByData(int64_t teamId, bool includeEmpty = false);

    // What stands in an army that another player posted, by its record.
    std::vector<script::Table> GetTeamInfoListByDsarmy(int64_t armyId);
    std::vector<script::Table> GetTeamInfoListByWarcastellan(
        int64_t cityId);  // who defends the castellan's seat

    std::vector<script::Table> GetTeamInfoListByMonster(int64_t monsterId);  // who guards a place

    // A team of the tables "config/combatteam/", by its id or told the same way. Nothing without soldiers.
    script::Table GetTeamInfoByTmpl(const script::Value& idOrTemplate);
    script::Table CreateTestTeam(const script::Table& description) { return GetTeamInfoByTmpl(description); }

    script::Table GetTeamTemplate(int64_t id) { return Config("combatteam", id); }
    script::Table GetMonsterTemplate(int64_t id) { return Config("worldmap/monster", id); }

    const script::Methods* ScriptMethods() const override;
};

script::Table HeroCardOf(const script::Table& teamInfo);  // {tmplId, level, star}, as cards of heroes take it
void FillUp(script::Table team);  // every slot, to the full strength of its hero's command

inline CombatTeamMgr& CombatTeams() { return GetManager<CombatTeamMgr>(); }
