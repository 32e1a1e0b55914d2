#include "rules/army/battlefields.h"

#include "config/heroes.h"
#include "config/skills.h"
#include "rules/army/buffmanager.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/settings.h"
#include "script/deepcopy.h"

BattleFields& BattleFields::Instance() {
    static auto* battles = new BattleFields;
    return *battles;
}

FieldPtr BattleFields::NewField(bool gatherLog, bool animate) {
    auto made = std::make_shared<battle::CombatField>(gatherLog, animate);
    made->m_BuffGetter = GetManager<BuffManager>().GetBuffGetter();
    made->m_tables = tables_;
    made->GetLog()->debug = static_cast<int>(Setting("DEBUG").Number());
    made->GetLog()->editor = IsEditor();
    return made;
}

battle::TeamPtr BattleFields::NewTeam(const script::Table& teamInfo, const battle::CombatField& of) {
    return std::make_shared<battle::CombatTeam>(battle::ReadTeamInfo(teamInfo, *tables_), of.GetLog());
}

battle::ArmyPtr BattleFields::NewArmy(const TeamInfoList& teams, const battle::CombatField& of) {
    std::vector<battle::TeamPtr> list;
    for (const script::Table& team : teams) list.push_back(NewTeam(team, of));
    return std::make_shared<battle::CombatArmy>(std::move(list));
}

void BattleFields::SetMap(battle::CombatField& of, int mapId) {
    if (const battle::MapTmplPtr map = CombatMaps().GetMapTemplate(mapId))
        of.SetMap(std::make_shared<battle::CombatMap>(map));
}

namespace {

// Replaces a template's id by the template. Does nothing if it is already a table.
template <class Lookup>
void ResolveTemplate(script::Table& holder, const Lookup& lookup) {
    const script::Value tmpl = holder["template"];
    if (tmpl.type() == script::Type::Number) holder.Set("template", lookup(tmpl.Int()));
}

void ResolveSkillTemplates(script::Table& holder) {
    if (!holder.Sub("skills")) holder.Set("skills", script::Table::New());
    const script::Table skills = holder.Sub("skills");
    for (int i = 1; i <= skills.Length(); ++i) {
        script::Table skill = skills.Sub(i);
        ResolveTemplate(skill, [](int64_t id) { return Skills().GetSkillTmpl(id); });
    }
}

script::Value ReplaceTemplatesByIds(const script::Value& value) {
    const script::Table table = value.AsTable();
    if (!table) return value;
    script::Table copy = script::Table::New();
    for (const auto& [key, field] : table.Entries())
        if (key.type() == script::Type::Number)
            copy.Set(key.Number(), ReplaceTemplatesByIds(field));
        else if (const script::Table tmpl = field.AsTable(); tmpl && key.RawText() == "template")
            copy.Set("template", tmpl.Has("tmplid") ? tmpl["tmplid"] : tmpl["id"]);
        else
            copy.Set(key.RawText(), ReplaceTemplatesByIds(field));
    return copy;
}

}  // namespace

script::Table BattleFields::TeamInfoForSaving(const script::Table& team) {
    return ReplaceTemplatesByIds(team).AsTable();
}

script::Table BattleFields::BuildTeamInfo(const script::Table& stored, bool inPlace) {
    script::Table team = inPlace ? stored : script::DeepCopy(stored).AsTable();
    if (script::Table hero = team.Sub("heroInfo")) {
        ResolveTemplate(hero, [](int64_t id) { return Heroes().GetHeroTemplate(id); });
        ResolveSkillTemplates(hero);
    }
    const script::Table soldiers = team.Sub("soldiers"), weapons = team.Sub("weapons");
    for (int i = 1; i <= soldiers.Length(); ++i) {
        script::Table info = soldiers.Sub(i).Sub("info");
        if (!info) continue;
        ResolveTemplate(info, [](int64_t id) { return Soldiers().GetSoldierTemplate(id); });
        ResolveSkillTemplates(info);
    }
    for (int i = 1; i <= weapons.Length(); ++i) {
        script::Table weapon = weapons.Sub(i);
        ResolveSkillTemplates(weapon);
    }
    return team;
}

FieldPtr BattleFields::BuildFieldFromCamera(const script::Table& camera) {
    const FieldPtr made = NewField(false);
    SetCamera(made, camera);
    return made;
}

void BattleFields::SetCamera(const FieldPtr& made, const script::Table& camera) {
    made->SetPackedSource(static_cast<int>(camera.Int("source")));
    SetMap(*made, static_cast<int>(camera.Int("fieldId")));
    made->m_fMaxTime = camera.Number("maxTime");
    made->m_protect = static_cast<int>(camera.Int("protect"));
    const script::Table rounds = camera.Sub("roundInitPos");
    for (int i = 1; i <= rounds.Length(); ++i) {
        std::vector<int>& slots = made->m_roundInitPos.emplace_back();
        for (double slot : rounds.Sub(i).Numbers()) slots.push_back(static_cast<int>(slot));
    }
    auto army = [&](const char* key) {
        TeamInfoList teams;
        const script::Table list = camera.Sub(key);
        for (int i = 1; i <= list.Length(); ++i) teams.push_back(BuildTeamInfo(list.Sub(i)));
        return NewArmy(teams, *made);
    };
    made->SetDefArmy(army("defTeam"));
    made->SetAtkArmy(army("atkTeam"));
    made->SetRandomSeed(static_cast<uint32_t>(camera.Int("seed")));
    made->m_bSyncRecord = false;
    made->m_tReward = script::Table::New({{"playerExp", camera["playerExp"]},
                                          {"exp", camera["exp"]},
                                          {"drops", camera["drops"]},
                                          {"isDefence", camera["isDefence"]}});
}
