// Strength of monsters by the player's level, and some values for comparing teams.
#include "config/fights.h"
#include "rules/army/battlefields.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"

namespace {

// In a TeamInfo, a template is either a table or an id.
int64_t IdOf(const script::Value& tmpl, const char* key) {
    return tmpl.type() == script::Type::Number ? tmpl.Int() : tmpl.AsTable().Int(key);
}

}  // namespace

config::guardlevel BattleFields::MonsterRowAtLevel(int64_t teamTmplId, int64_t playerLevel) {
    config::guardlevel best;
    for (const config::guardlevel& row : ConfigList<config::guardlevel>(teamTmplId).Rows()) {
        if (row.playerLv() > playerLevel) continue;
        if (!best || row.playerLv() > best.playerLv()) best = row;
    }
    return best;
}

int BattleFields::PlayerLvMonsterHeroLv(int64_t teamTmplId, int64_t playerLevel) {
    return static_cast<int>(MonsterRowAtLevel(teamTmplId, playerLevel).heroLv());
}

void BattleFields::ApplyPlayerLvMonster(script::Table teamInfo, int64_t teamTmplId, int64_t playerLevel) {
    const config::guardlevel row = MonsterRowAtLevel(teamTmplId, playerLevel);
    if (!row) return;
    if (script::Table hero = teamInfo.Sub("heroInfo"); hero && row.heroLv() > 0) {
        const int level = static_cast<int>(row.heroLv());
        hero.Set("level", level);
        hero.Set("attributes", Heroes().GetHeroAttrs(0, IdOf(hero["template"], "tmplid"),
                                                     static_cast<int>(hero.Int("star")), level, false));
    }
    const script::Table soldiers = teamInfo.Sub("soldiers");
    for (int i = 1; i <= soldiers.Length(); ++i) {
        script::Table entry = soldiers.Sub(i), info = entry.Sub("info");
        const int level = static_cast<int>(row.soldierLv());
        info.Set("level", level);
        info.Set("attributes", Soldiers().GetSoldierAttrs(IdOf(info["template"], "tmplid"),
                                                          static_cast<int>(info.Int("star")), level, false));
        entry.Set("count", row.soldierAmt());
    }
    teamInfo.Set("fightPower", Soldiers().GetTeamInfoFightPower(teamInfo));
}

const std::set<int64_t>& BattleFields::IdsInTable(const char* list) {
    const auto [place, isNew] = ids_.try_emplace(list);
    if (isNew)
        for (double id : Config(std::string("combat/") + list).Numbers())
            place->second.insert(static_cast<int64_t>(id));
    return place->second;
}

double BattleFields::GetPrivatebuildingSkillLevelSum(const script::Table& teamInfo) {
    const script::Table skills = teamInfo.Sub("heroInfo").Sub("skills");
    double sum = 0;
    for (int i = 1; i <= skills.Length(); ++i)
        if (IdsInTable("skill_privatebuilding").contains(IdOf(skills.Sub(i)["template"], "id")))
            sum += skills.Sub(i).Number("level");
    return sum;
}

int BattleFields::GetInspireSkillCountSum(const script::Table& teamInfo) {
    const script::Table skills = teamInfo.Sub("heroInfo").Sub("skills");
    int count = 0;
    for (int i = 1; i <= skills.Length(); ++i)
        count += IdsInTable("skill_inspire").contains(IdOf(skills.Sub(i)["template"], "id"));
    return count;
}

int BattleFields::GetSiegeBuffExist(const script::Table& teamInfo) {
    const script::Table buffs = teamInfo.Sub("soldierBuffs");
    for (int i = 1; i <= buffs.Length(); ++i)
        if (IdsInTable("buff_siege").contains(buffs.Sub(i).Int("tmplId"))) return 1;
    return 0;
}
